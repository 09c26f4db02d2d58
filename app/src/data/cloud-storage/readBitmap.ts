import { readImage } from './index'

/** A picture that a record refers to, to be drawn; null where it can't be had now. Throws on one that is damaged. */
export async function readBitmap(reference: string): Promise<ImageBitmap | null> {
  const file = await readImage(reference)
  return file && createImageBitmap(file)
}
