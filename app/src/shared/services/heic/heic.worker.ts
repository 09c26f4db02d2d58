import { decodeHeic } from './decodeHeic'

/** The picture, or what went wrong. */
export type HeicAnswer = ImageBitmap | string

async function read(file: Blob): Promise<ImageBitmap> {
  const { data, width, height, colorSpace } = await decodeHeic(await file.arrayBuffer())
  return createImageBitmap(new ImageData(data, width, height, { colorSpace }))
}

const fail = (error: unknown) => self.postMessage(error instanceof Error ? error.message : String(error))

self.onmessage = ({ data }: MessageEvent<Blob>) =>
  void read(data).then((picture) => self.postMessage(picture, { transfer: [picture] }), fail)
// The library decodes in a step of its own, whose failure reaches no caller.
self.onunhandledrejection = ({ reason }) => fail(reason)
