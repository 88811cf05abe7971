# A Java virtual machine inside the test program, and the activity that it runs. Java finds the game's functions among
# the program's own.
java_classes(${name} device/java/GameActivity.java)
set_target_properties(${name} PROPERTIES ENABLE_EXPORTS ON)
