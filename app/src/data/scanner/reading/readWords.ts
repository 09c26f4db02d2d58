import { withOcrEngine } from './ocrEngine'
import { prepare } from './ocrPipeline'
import { sizeOfPrepared } from './sizeOfPrepared'

/** A word with its place in shares of the picture, from its upper left corner. */
export interface ReadWord {
  text: string
  x: number
  y: number
  width: number
  height: number
}

/** What a picture says, and where. Works in workers too. */
export async function readWords(
  image: Blob,
  signal: AbortSignal = new AbortController().signal,
): Promise<ReadWord[]> {
  const prepared = await prepare(image)
  let { width, height } = sizeOfPrepared(prepared)
  if (!width) {
    const picture = await createImageBitmap(image)
    width = picture.width
    height = picture.height
    picture.close()
  }
  return withOcrEngine(['deu', 'eng'], signal, async (engine) => {
    const { data } = await engine.recognize(prepared as unknown as Blob, {}, { text: false, blocks: true })
    const words = (data.blocks ?? []).flatMap(({ paragraphs }) =>
      paragraphs.flatMap(({ lines }) => lines.flatMap((line) => line.words)),
    )
    return words.map(({ text, bbox: { x0, y0, x1, y1 } }) => ({
      text,
      x: x0 / width,
      y: y0 / height,
      width: (x1 - x0) / width,
      height: (y1 - y0) / height,
    }))
  })
}
