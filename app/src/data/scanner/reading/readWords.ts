import { withOcrEngine } from './ocrEngine'
import { prepare } from './ocrPipeline'
import { readUpright } from './readUpright'
import { sizeOfPrepared } from './sizeOfPrepared'

/** A word with its place in shares of the picture, from its upper left corner. */
export interface ReadWord {
  text: string
  x: number
  y: number
  width: number
  height: number
}

export interface ReadPicture {
  words: ReadWord[]
  /** By how many quarters to the right the picture has to be turned to stand upright: the words are where they are then. */
  turns: number
}

/** What a picture says, and where. Works in workers too. */
export async function readWords(
  image: Blob,
  signal: AbortSignal = new AbortController().signal,
): Promise<ReadPicture> {
  const { words, turns } = await readUpright(
    await prepare(image),
    (prepared) => readPrepared(image, prepared, signal),
    signal,
  )
  return { words, turns }
}

async function readPrepared(
  image: Blob,
  prepared: Uint8Array,
  signal: AbortSignal,
): Promise<{ words: ReadWord[]; confidence: number }> {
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
    const sum = words.reduce((total, { confidence }) => total + confidence, 0)
    return {
      confidence: words.length ? sum / words.length : 0,
      words: words.map(({ text, bbox: { x0, y0, x1, y1 } }) => ({
        text,
        x: x0 / width,
        y: y0 / height,
        width: (x1 - x0) / width,
        height: (y1 - y0) / height,
      })),
    }
  })
}
