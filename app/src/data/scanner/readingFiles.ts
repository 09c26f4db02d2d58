const names = [
  'recognition.js',
  'engine.js',
  'tesseract-core-simd-lstm.wasm',
  'deu.traineddata.gz',
  'eng.traineddata.gz',
  'paper.js',
  'opencv.js',
] as const

/** Where the build puts what reads receipts: see `readingFiles` there. */
export const readingFolder = '/tools/reading'
export const readingFile = (name: (typeof names)[number]) => `${readingFolder}/${name}`
