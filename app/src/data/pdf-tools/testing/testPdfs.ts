/*
 * Makes PDFs to test tools with, runs the tools and reads back what they wrote. makePdf gives
 * plain pages with bookmarks and links, makeOddPdf a file full of special cases that carries the
 * words in secrets. runTool hands a file to a tool as found in the catalogue. Its bytes can then
 * go through unpack, to search the inside of the file, or as a file through readTexts, to see the
 * text of each page.
 */
import { degrees, PDFDict, PDFDocument, PDFName, PDFString } from '@cantoo/pdf-lib'
import { findPdfTool } from '../catalogue'
import { settleOptions } from '../pdfTool'
import { openQpdf } from '../qpdf/openQpdf'
import { writeOutline } from '../qpdf/structure'

export const asFile = (bytes: Uint8Array, name = 'a.pdf') =>
  new File([bytes as Uint8Array<ArrayBuffer>], name)

/** One page for each title, with a bookmark for it and, on the first page, a named link to it. */
export async function makePdf(name: string, titles: readonly string[], userPassword?: string): Promise<File> {
  const document = await PDFDocument.create()
  const { context, catalog } = document
  for (const title of titles) document.addPage([300, 400]).drawText(title)
  const refs = document.getPages().map(({ ref }) => ref)
  const entries = titles.map((title, page) => ({ title, target: { page, view: ['Fit'] }, kids: [] }))
  writeOutline(document, entries)
  // A name tree lists keys and values in turn: title, destination, title, destination.
  const names = titles.flatMap((title, index) => [PDFString.of(title), context.obj([refs[index], 'Fit'])])
  catalog.set(PDFName.of('Names'), context.obj({ Dests: { Names: names } }))
  // The links refer to their targets by name, so they work only as long as the name tree above is
  // kept.
  const links = titles.map((title) =>
    context.register(
      context.obj({ Type: 'Annot', Subtype: 'Link', Rect: [0, 0, 9, 9], Dest: PDFString.of(title) }),
    ),
  )
  // Needs at least one title, as the links go on the first page.
  document.getPage(0).node.set(PDFName.of('Annots'), context.obj(links))
  // Has to come before saving, which writes the encrypted bytes. An empty password leaves the file
  // open.
  if (userPassword) document.encrypt({ userPassword, ownerPassword: 'owner' })
  return asFile(await document.save(), name)
}

/**
 * A failure the tool returns is thrown with its message, so callers only ever get a successful
 * output, with the result also as bytes.
 */
export async function runTool(slug: string, files: [File, ...File[]], options: Record<string, unknown> = {}) {
  const tool = findPdfTool(slug)
  if (!tool) throw new Error(`No tool ${slug}`)
  const output = await tool.run(files, settleOptions(tool, files, options), () => {})
  if (!output.success) throw new Error(output.error.message)
  return { ...output, bytes: new Uint8Array(await output.result.arrayBuffer()) }
}

/** All that the file holds, readable. */
export async function unpack(bytes: Uint8Array): Promise<string> {
  const qpdf = await openQpdf([asFile(bytes)])
  // QDF mode writes streams uncompressed where qpdf can decode them, and without object streams
  // each object stands in the file as plain text. Otherwise a search for a word could miss it.
  qpdf.run(['/1.pdf', '--qdf', '--object-streams=disable', '/plain.pdf'])
  // One character for each byte, so binary data can't make the decoding fail.
  return new TextDecoder('latin1').decode(qpdf.take('/plain.pdf'))
}
/**
 * Hexadecimal digits with the high byte first, as in PDF strings: "A" gives 0041. Node only writes
 * the low byte first, hence the swap.
 */
export const utf16 = (text: string) => Buffer.from(text, 'utf16le').swap16().toString('hex')

/** Words that tell whether something stayed in a file. */
export const secrets = {
  author: 'SecretAuthor',
  xmp: 'SecretPacket',
  note: 'SecretNote',
  script: 'SecretScript',
  attachment: 'SecretAttachment',
  layer: 'SecretLayer',
  place: 'SecretPlace',
}

export const smallestJpeg = Buffer.from(
  '/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDAP//////////////////////////////////////////////////////////////////////////////////////wAALCAABAAEBAREA/8QAFAABAAAAAAAAAAAAAAAAAAAAAP/EABQQAQAAAAAAAAAAAAAAAAAAAAD/2gAIAQEAAD8AP//Z',
  'base64',
)

/**
 * Three pages: one turned and cropped with notes, a link, a field, a hidden layer and a photo, one from elsewhere than 0,
 * and an empty one.
 */
export async function makeOddPdf(): Promise<File> {
  const document = await PDFDocument.create()
  const { context, catalog } = document
  document.setAuthor(secrets.author)
  const xmp = `<x><rdf:RDF><rdf:Description xmp:CreatorTool="${secrets.xmp}"/></rdf:RDF></x>`
  catalog.set(
    PDFName.of('Metadata'),
    context.register(context.stream(xmp, { Type: 'Metadata', Subtype: 'XML' })),
  )

  const page = document.addPage([400, 500])
  page.setRotation(degrees(90))
  page.setCropBox(50, 60, 200, 300)
  page.drawText('Seen', { x: 60, y: 100, size: 12 })
  const field = document.getForm().createTextField('name')
  field.setText('Filled')
  field.addToPage(page, { x: 60, y: 200, width: 90, height: 20 })

  // The layer is listed as OFF in the default configuration, so viewers hide what belongs to it.
  const layer = context.register(context.obj({ Type: 'OCG', Name: PDFString.of('Draft') }))
  catalog.set(PDFName.of('OCProperties'), context.obj({ OCGs: [layer], D: { OFF: [layer] } }))
  // The name L1 ties the marked content in the stream below to the layer.
  page.node.Resources()?.set(PDFName.of('Properties'), context.obj({ L1: layer }))
  // Borrows the font that drawText has added to the page, so that call must come first.
  const font = page.node.Resources()?.lookup(PDFName.of('Font'), PDFDict).keys()[0]
  const hidden = `q /OC /L1 BDC BT ${font} 9 Tf 70 90 Td (${secrets.layer}) Tj ET 0 0 9 9 re f EMC Q`
  page.node.addContentStream(context.register(context.stream(hidden)))

  // A photo that says where it was taken.
  const notes = Buffer.from(`Exif\0\0${secrets.place}`)
  // The segment goes right after the two bytes that start a JPEG. Its length counts its own two
  // bytes: 6 for "Exif" with its zeros, 11 for the word and 2 make 19. The high byte is fixed at
  // 0, so the notes may have 253 bytes at most.
  const photo = Buffer.concat([
    smallestJpeg.subarray(0, 2),
    Buffer.from([0xff, 0xe1, 0, notes.length + 2]),
    notes,
    smallestJpeg.subarray(2),
  ])
  const facts = { Type: 'XObject', Subtype: 'Image', Width: 1, Height: 1, BitsPerComponent: 8 }
  const picture = context.stream(photo, { ...facts, ColorSpace: 'DeviceGray', Filter: 'DCTDecode' })
  // The photo is only entered in the resources; no content stream draws it.
  page.node.newXObject('Photo', context.register(picture))

  // The extra entries are spread last, so they can replace the common Rect.
  const note = (kind: string, more: object) =>
    page.node.addAnnot(
      context.register(context.obj({ Type: 'Annot', Subtype: kind, Rect: [60, 70, 90, 90], ...more })),
    )
  note('Text', { Contents: PDFString.of(secrets.note) })
  note('Link', { A: { S: 'URI', URI: PDFString.of('https://example.org') } })
  note('Link', { A: { S: 'JavaScript', JS: PDFString.of(secrets.script) } })
  await document.attach(Buffer.from(secrets.attachment), 'a.txt')

  const second = document.addPage([500, 700])
  // Reaches from -20 to 280 across and from 30 to 330 upwards.
  second.setMediaBox(-20, 30, 300, 300)
  second.drawText('Second')
  document.addPage([200, 300])
  // Without object streams, the objects can be found in the saved bytes as they are.
  return asFile(await document.save({ useObjectStreams: false }))
}

/** What each page says. */
export async function readTexts(file: Blob): Promise<string[]> {
  const { getDocument } = await import('pdfjs-dist/legacy/build/pdf.mjs')
  const document = await getDocument({ data: new Uint8Array(await file.arrayBuffer()), verbosity: 0 }).promise
  const texts = []
  for (let number = 1; number <= document.numPages; number++) {
    const { items } = await (await document.getPage(number)).getTextContent()
    // Items without a string are marks of the structure and count as empty. A page without text
    // gives an empty string, so the indexes still match the pages.
    texts.push(items.map((item) => ('str' in item ? item.str : '')).join(' '))
  }
  return texts
}
