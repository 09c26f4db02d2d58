/**
 * Exports the URL to which the pdf.js worker module resolves.
 */
export default import.meta.resolve('pdfjs-dist/legacy/build/pdf.worker.min.mjs')
