/// <reference types="vite/client" />
import {
  detectAndWarpPaper,
  extractReceiptFields,
  ocrScannedReceipt,
  type ReceiptFieldExtraction,
} from '@/data/scanner'
import { watchPauses } from '../watchPauses'

export interface ReadPhoto {
  fields: ReceiptFieldExtraction
  text: string
  duration: number
  /** The longest time between two frames of the page meanwhile. */
  pause: number
  bytes: number
}

/** From the photo to what fills the form. */
async function readPhoto(address: string): Promise<ReadPhoto> {
  const photo = await (await fetch(address)).blob()
  const watch = watchPauses()
  const start = performance.now()
  const cut = await detectAndWarpPaper(photo)
  const { blob, ocrText, topLevelError } = await ocrScannedReceipt(cut, { useCache: false })
  const fields = extractReceiptFields(ocrText)
  const duration = performance.now() - start
  if (topLevelError) throw new Error(topLevelError.kind, { cause: topLevelError.cause })
  return { fields, text: ocrText, duration, pause: watch.stop(), bytes: blob.size }
}

Object.assign(window, { readPhoto })
