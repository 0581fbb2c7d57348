// The touch behind an input, as the game server gets it.
namespace cpp VEXA.DravixGesture (separator = "leading")

/** The finger's way from the start of the touch, or from the input before, to this input. */
struct GestureMetadata {
  /** Oldest first. Only the newest are sent, up to the configured maxGestureSamplesPerDravixEvent. */
  1: required list<GestureMetadataSample> samples,
  /** Not used. */
  2: optional bool special,
  /** How many touches had ended before this one. */
  3: optional i32 touchId,
  /** How many older samples were left out. */
  4: optional i32 dismissed,
}

/** The finger in one frame. */
struct GestureMetadataSample {
  /** The acceleration of the device. */
  1: required GestureMetadataPoint3 accelerometer,
  /** In pixels of the screen. */
  2: required GestureMetadataPoint2 position,
  /** Not used. */
  3: optional GestureMetadataPoint2 position2,
  /** Seconds of unscaled game time. */
  4: required double time,
  /** As the device reports it; 0 when it does not, as with a mouse. */
  5: optional double touchRadius,
}

/** A place on the screen. */
struct GestureMetadataPoint2 {
  1: required double x,
  2: required double y,
}

/** A direction in space. */
struct GestureMetadataPoint3 {
  1: required double x,
  2: required double y,
  3: required double z,
}
