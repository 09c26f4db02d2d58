/*
 * Draws a text in the Caveat font on a canvas that is measured to fit it, and returns a PNG data
 * URL, or an empty string without a context.
 */
import caveat from '@expo-google-fonts/caveat/500Medium/Caveat_500Medium.ttf?url'

const name = 'PDF Signature'
let font: Promise<unknown> | undefined

/** A name in handwriting, as a picture. */
export async function writeSignature(text: string): Promise<string> {
  // The promise is shared, so later calls wait for the same load.
  font ??= new FontFace(name, `url(${caveat})`).load().then((loaded) => document.fonts.add(loaded))
  await font
  const canvas = document.createElement('canvas')
  const context = canvas.getContext('2d')
  if (!context) return ''
  const look = `160px "${name}"`
  context.font = look
  const { width, actualBoundingBoxAscent: above, actualBoundingBoxDescent: below } = context.measureText(text)
  // Strokes reach beyond the width that a font counts.
  canvas.width = Math.ceil(width) + 40
  canvas.height = Math.ceil(above + below) + 20
  // Setting the size of a canvas resets its context, so the font is needed again.
  context.font = look
  context.fillText(text, 20, above + 10)
  return canvas.toDataURL('image/png')
}
