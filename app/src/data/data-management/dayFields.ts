/** What is noted of a camera, in the order of the report. */
export const cameraSettings = [
  ...(['codec', 'resolution', 'sensorMode', 'aspectRatio', 'fps', 'sensorFps', 'shutter', 'isoEi'] as const),
  ...(['wb', 'tint', 'nd', 'colorSpace', 'gamma', 'lut', 'lens'] as const),
]

export const soundReportTexts = [
  ...(['recorder', 'soundRoll', 'soundCard', 'sampleRate', 'bitDepth', 'fileFormat'] as const),
  ...(['syncMethod', 'syncSource', 'jamTimecode', 'soundTimecode', 'notes'] as const),
]
