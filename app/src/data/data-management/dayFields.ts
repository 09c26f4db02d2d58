/** What is noted of a camera, in the order of the report. */
export const cameraSettings = [
  'codec',
  'resolution',
  'sensorMode',
  'aspectRatio',
  'fps',
  'sensorFps',
  'shutter',
  'isoEi',
  'wb',
  'tint',
  'nd',
  'colorSpace',
  'gamma',
  'lut',
  'lens',
] as const

export const soundReportTexts = [
  'recorder',
  'soundRoll',
  'soundCard',
  'sampleRate',
  'bitDepth',
  'fileFormat',
  'syncMethod',
  'syncSource',
  'jamTimecode',
  'soundTimecode',
  'notes',
] as const
