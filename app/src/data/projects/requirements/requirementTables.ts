/** What the texts of a stored id are; screens and papers translate them with `tableText`. */
export type TextTable = Readonly<Record<string, string>>

/** The functions that cameras, monitors and viewfinders offer for their user buttons. */
export const BUTTON_FUNCTIONS: TextTable = {
  record: 'Record',
  falseColor: 'False Color',
  peaking: 'Peaking',
  zebra: 'Zebra',
  magnification: 'Magnification',
  lookOnOff: 'Look (LUT) on/off',
  frameLines: 'Frame lines',
  surroundView: 'Surround view',
  statusInfo: 'Status info',
  cleanFeed: 'Clean feed',
  waveform: 'Waveform',
  vectorscope: 'Vectorscope',
  histogram: 'Histogram',
  desqueeze: 'Anamorphic desqueeze',
  internalNd: 'Internal ND',
  whiteBalance: 'White balance',
  exposureIndex: 'Exposure index',
  shutter: 'Shutter',
  frameRate: 'Frame rate',
  playback: 'Playback',
  frameGrab: 'Frame grab',
  imageFlip: 'Flip image',
  lensCalibration: 'Lens motor calibration',
  backlight: 'Backlight',
  keyLock: 'Key lock',
}

export const FALSE_COLOR_TYPES: TextTable = {
  arri: 'ARRI',
  elZone: 'EL Zone',
  red: 'RED',
  sony: 'Sony',
  ire: 'IRE',
}
