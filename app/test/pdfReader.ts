import 'pdfjs-dist/legacy/build/pdf.worker.min.mjs' // without workers the reader uses this module itself

export { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
