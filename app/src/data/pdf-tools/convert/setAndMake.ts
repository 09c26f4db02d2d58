import type { Converted } from './converter'
import { setContent } from './flow/setContent'
import { type ConversionLosses, LossCounter } from './losses'
import { makePdf } from './makePdf'

/** Makes the finished file of what a reader gave. */
export async function setAndMake(
  converted: Exclude<Converted, { pdf: Uint8Array }>,
  progress: (done: number) => void,
): Promise<{ pdf: Blob; pages: number; losses: ConversionLosses }> {
  const make = async (hasPictures: boolean) => {
    const counter = new LossCounter(converted.losses)
    const definition =
      'definition' in converted ? converted.definition : await setContent(converted, counter, { hasPictures })
    const { pdf, pages, signs } = await makePdf(definition, progress)
    const finished = 'finish' in converted && converted.finish ? await converted.finish(pdf) : pdf
    return { pdf: finished, pages, losses: { ...counter.losses, ...(signs.length && { signs }) } }
  }
  try {
    return await make(true)
  } catch (error) {
    // One damaged picture ends the whole document. Its text is worth more than all of them.
    if ('definition' in converted || !/image|png|jpeg/i.test(String(error))) throw error
    return make(false)
  }
}
