import type { HeicAnswer } from './heic.worker'

/** Whether a file is one of those that phones write, by its first bytes: names and types are often missing. */
export async function isHeic(file: Blob): Promise<boolean> {
  const start = new TextDecoder('latin1').decode(await file.slice(4, 12).arrayBuffer())
  return /^ftyp(hei|hev|mif1|msf1)/.test(start)
}

let last: Promise<unknown> = Promise.resolve()

/** Reads a HEIC file where the browser cannot. One at a time: a photo takes some 100 MB while it is read. */
export function readHeic(file: Blob): Promise<ImageBitmap> {
  const picture = last.then(() => decodeInWorker(file))
  last = picture.catch(() => {})
  return picture
}

function decodeInWorker(file: Blob): Promise<ImageBitmap> {
  const worker = new Worker(new URL('./heic.worker.ts', import.meta.url), { type: 'module' })
  return new Promise<ImageBitmap>((resolve, reject) => {
    worker.onmessage = ({ data }: MessageEvent<HeicAnswer>) =>
      typeof data === 'string' ? reject(new Error(data)) : resolve(data)
    worker.onerror = () => reject(new Error('The reader of HEIC files did not start'))
    worker.postMessage(file)
  }).finally(() => worker.terminate())
}
