/// <reference types="vite/client" />
import {
  detectAndWarpPaper,
  extractReceiptFields,
  ocrScannedReceipt,
  type ReceiptFieldExtraction,
} from '@/data/scanner'

export interface ReadPhoto {
  fields: ReceiptFieldExtraction
  text: string
  duration: number
  /** The longest task of the page meanwhile; 0 where none took 50 ms. */
  task: number
  bytes: number
}

let longestTask = 0
new PerformanceObserver((list) => {
  longestTask = Math.max(longestTask, ...list.getEntries().map(({ duration }) => duration))
}).observe({ type: 'longtask' })

/** From the photo to what fills the form. */
async function readPhoto(address: string): Promise<ReadPhoto> {
  const photo = await (await fetch(address)).blob()
  longestTask = 0
  const start = performance.now()
  const cut = await detectAndWarpPaper(photo)
  const { blob, ocrText, topLevelError } = await ocrScannedReceipt(cut, { useCache: false })
  const fields = extractReceiptFields(ocrText)
  const duration = performance.now() - start
  if (topLevelError) throw new Error(topLevelError.kind, { cause: topLevelError.cause })
  return { fields, text: ocrText, duration, task: longestTask, bytes: blob.size }
}

Object.assign(window, { readPhoto })
