/*
 * Tests how pictures in a PDF are found, sorted and stripped of camera notes, and how a format the
 * browser can't write is reported. The PDF objects are built by hand, so each case holds just what
 * it checks; the last one runs the whole tool with browser parts replaced.
 */
import { drawObject, PDFDocument, PDFName } from '@cantoo/pdf-lib'
import { afterEach, expect, it, vi } from 'vitest'
import { runTool } from '../testing/testPdfs'
import { collectImageXObjects, readPlaces } from './findPlaces'
import { classifyImageStream, withoutExif } from './reencodeImage'

afterEach(() => vi.unstubAllGlobals())

it('finds each picture once, at its largest place, also within forms', async () => {
  const document = await PDFDocument.create()
  const { context } = document
  const image = context.register(context.stream('', { Subtype: 'Image', Width: 9, Height: 9 }))
  // The form doubles what it draws: 100 by 50 becomes 200 by 100. The other page shows the same
  // picture at 1 by 1, which must not win.
  const form = context.register(
    context.stream('q 100 0 0 50 0 0 cm /Im Do Q', {
      Subtype: 'Form',
      Matrix: [2, 0, 0, 2, 0, 0],
      Resources: { XObject: { Im: image } },
    }),
  )
  for (const [name, object] of [
    ['Im', image],
    ['Fm', form],
  ] as const) {
    const page = document.addPage()
    page.node.setXObject(PDFName.of(name), object)
    page.pushOperators(drawObject(name))
  }
  // Saving and loading turns the pages' operators into raw streams, the kind that
  // collectImageXObjects reads.
  const found = collectImageXObjects(await PDFDocument.load(await document.save()))
  expect(found.map(({ width, height }) => [width, height])).toEqual([[200, 100]])
})

it('reads places past texts, comments and pictures within the content', () => {
  const places: unknown[] = []
  // Each “/No Do” is a decoy: in a text with an escaped bracket, in a comment and in an inline
  // picture. B follows the Q and so stands at the base again.
  const content = `q 2 0 0 3 5 5 cm (a \\) /No Do (b)) Tj % /No Do
BI /W 1 ID /No Do EI /A Do Q [(x) -20] TJ /B Do`
  readPlaces(content, [1, 0, 0, 1, 0, 0], (name, place) => places.push([name, ...place]))
  expect(places).toEqual([
    ['A', 2, 0, 0, 3, 5, 5],
    ['B', 1, 0, 0, 1, 0, 0],
  ])
})

/**
 * A picture that is accepted as it is; each case changes it in one or two entries. Refused ones
 * answer null, so their kind reads as undefined.
 */
const plain = { Width: 10, Height: 10, BitsPerComponent: 8, ColorSpace: 'DeviceRGB', Filter: 'FlateDecode' }
it.each([
  ['colours', {}, 'flate'],
  ['a JPEG', { Filter: 'DCTDecode' }, 'jpeg'],
  ['four printing colours', { Filter: 'DCTDecode', ColorSpace: 'DeviceCMYK' }, undefined],
  ['a palette', { ColorSpace: ['Indexed', 'DeviceRGB', 1, 0] }, undefined],
  ['inverted values', { Decode: [1, 0, 1, 0, 1, 0] }, undefined],
  ['a colour mask', { Mask: [0, 0, 0, 0, 0, 0] }, undefined],
  ['a stencil', { ImageMask: true }, undefined],
  ['a predictor', { DecodeParms: { Predictor: 15 } }, undefined],
  ['16 bits', { BitsPerComponent: 16 }, undefined],
])('takes a picture with %s as %s', async (_, changes, kind) => {
  const { context } = await PDFDocument.create()
  const stream = context.stream('', { ...plain, ...changes })
  expect(classifyImageStream(context, stream)?.kind).toBe(kind)
})

it('takes out how the camera was held, and nothing else', () => {
  // The part marked 0xe1 has a length of 4, which counts its own two bytes but not the marker:
  // with that it fills places 2 to 7, and the rest goes on at 8.
  const jpeg = [0xff, 0xd8, 0xff, 0xe1, 0, 4, 7, 7, 0xff, 0xdb, 0, 3, 1, 0xff, 0xda, 0, 2, 5]
  expect([...withoutExif(Uint8Array.from(jpeg))]).toEqual([...jpeg.slice(0, 2), ...jpeg.slice(8)])
})

it('names the format that a browser can’t write, rather than a picture that can’t be read', async () => {
  const picture = { width: 4, height: 3, close() {} }
  vi.stubGlobal('createImageBitmap', async () => picture)
  vi.stubGlobal(
    'OffscreenCanvas',
    class {
      getContext = () => ({ drawImage() {} })
      /**
       * Answers a PNG whatever was asked for, which packCanvas notices by the file's type.
       */
      convertToBlob = async () => new Blob(['PNG'], { type: 'image/png' })
    },
  )
  const photo = new File(['photo'], 'photo.jpg')
  await expect(runTool('compress-image', [photo], { format: 'image/webp' })).rejects.toMatchObject({
    reason: { code: 'FORMAT_UNWRITABLE' },
  })
})
