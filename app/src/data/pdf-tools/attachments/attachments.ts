import {
  decodePDFRawStream,
  PDFArray,
  PDFDict,
  type PDFDocument,
  PDFHexString,
  PDFName,
  type PDFObject,
  PDFRawStream,
  PDFRef,
  PDFString,
} from '@cantoo/pdf-lib'
import { uprightMatrix, uprightSize } from '../draw/uprightPage'
import { collectNames } from '../qpdf/structure'
import { nameBeside } from '../toolOutput'

export interface Attachment {
  /** The file's name, without the path that some files put before it. */
  name: string
  /** 0 when it belongs to the whole document. */
  page: number
  /** Throws where it is damaged. */
  read: () => Uint8Array
  /** Takes the attachment out; nothing else changes. */
  remove: () => void
}

const name = PDFName.of
const iconSize = 20

const textOf = (object: PDFObject | undefined) =>
  object instanceof PDFString || object instanceof PDFHexString ? object.decodeText() : ''

const nameTreeOf = ({ context, catalog }: PDFDocument) => {
  const names = context.lookup(catalog.get(name('Names')))
  const tree = names instanceof PDFDict ? context.lookup(names.get(name('EmbeddedFiles'))) : undefined
  return collectNames(context, tree instanceof PDFDict ? tree : undefined)
}

function writeNameTree({ context, catalog }: PDFDocument, files: ReadonlyMap<string, PDFObject>): void {
  let names = context.lookup(catalog.get(name('Names')))
  if (!(names instanceof PDFDict)) {
    names = context.obj({})
    catalog.set(name('Names'), names)
  }
  const sorted = [...files].sort(([a], [b]) => (a < b ? -1 : 1))
  const pairs = sorted.flatMap(([key, file]) => [PDFHexString.fromText(key), file])
  if (pairs.length) (names as PDFDict).set(name('EmbeddedFiles'), context.obj({ Names: pairs }))
  else (names as PDFDict).delete(name('EmbeddedFiles'))
}

/** Whether some attachments stand in the list of names themselves, in place of a mention. */
export const hasListedAttachments = (document: PDFDocument): boolean =>
  [...nameTreeOf(document).values()].some((file) => !(file instanceof PDFRef))

/** Gives each attachment an object of its own. Answers which of the file's objects it has changed. */
export function separateAttachments(document: PDFDocument): PDFRef[] {
  const { context, catalog } = document
  const files = nameTreeOf(document)
  for (const [key, file] of files) {
    if (!(file instanceof PDFRef)) files.set(key, context.register(file))
  }
  writeNameTree(document, files)
  return [context.trailerInfo.Root, catalog.get(name('Names'))].filter((holder) => holder instanceof PDFRef)
}

/** The attachments of the document by their names, then those of its pages. */
export function listAttachments(document: PDFDocument): Attachment[] {
  const { context, catalog } = document
  const look = (object: PDFObject | undefined) => object && context.lookup(object)

  const describe = (object: PDFObject | undefined, fallback: string, page: number, remove: () => void) => {
    const file = look(object)
    const part = (key: string) => (file instanceof PDFDict ? look(file.get(name(key))) : undefined)
    const path = textOf(part('UF')) || textOf(part('F')) || fallback
    return {
      name: path.split(/[\\/]/).at(-1) || 'file',
      page,
      read() {
        const contents = part('EF')
        const stream =
          contents instanceof PDFDict && (look(contents.get(name('F'))) ?? look(contents.get(name('UF'))))
        if (!(stream instanceof PDFRawStream)) throw new Error('The attachment holds no file')
        return decodePDFRawStream(stream).decode()
      },
      remove() {
        // Invoices say here what the file is to them.
        for (const holder of [catalog, ...document.getPages().map(({ node }) => node)]) {
          const related = look(holder.get(name('AF')))
          if (!(related instanceof PDFArray)) continue
          for (let index = related.size() - 1; index >= 0; index--) {
            if (look(related.get(index)) === file) related.remove(index)
          }
          if (!related.size()) holder.delete(name('AF'))
        }
        remove()
      },
    }
  }
  const ofDocument = [...nameTreeOf(document)].map(([key, file]) =>
    describe(file, key, 0, () => {
      const files = nameTreeOf(document)
      files.delete(key)
      writeNameTree(document, files)
    }),
  )
  const ofPages = document.getPages().flatMap(({ node }, index) => {
    const notes = node.Annots()
    return (notes?.asArray() ?? []).flatMap((note) => {
      const dict = look(note)
      if (!(dict instanceof PDFDict) || dict.get(name('Subtype')) !== name('FileAttachment')) return []
      const remove = () => {
        const place = notes?.indexOf(note)
        if (place !== undefined) notes?.remove(place)
      }
      return [describe(dict.get(name('FS')), textOf(look(dict.get(name('Contents')))), index + 1, remove)]
    })
  })
  return [...ofDocument, ...ofPages]
}

/** Lets files that are pinned to pages belong to the whole document: they stay when notes become part of their page. */
export function unpinAttachments(document: PDFDocument): void {
  const { context } = document
  const files = nameTreeOf(document)
  const count = files.size
  for (const { node } of document.getPages()) {
    for (const ref of node.Annots()?.asArray() ?? []) {
      const note = context.lookup(ref)
      const file = note instanceof PDFDict && note.get(name('FS'))
      // A note without a drawing can't become a part of its page: it stays there, with its file.
      if (!file || note.get(name('Subtype')) !== name('FileAttachment') || !note.has(name('AP'))) continue
      const facts = context.lookup(file)
      const title =
        facts instanceof PDFDict ? textOf(context.lookup(facts.get(name('UF')) ?? facts.get(name('F')))) : ''
      files.set(nameBeside(files, title || 'file'), file)
    }
  }
  if (files.size > count) writeNameTree(document, files)
}

function embedFile({ context }: PDFDocument, file: File, bytes: Uint8Array) {
  const stream = context.register(
    context.flateStream(bytes, {
      Type: 'EmbeddedFile',
      ...(file.type && { Subtype: file.type }),
      Params: { Size: bytes.length, ModDate: PDFString.fromDate(new Date(file.lastModified)) },
    }),
  )
  const text = PDFHexString.fromText(file.name)
  return context.register(context.obj({ Type: 'Filespec', F: text, UF: text, EF: { F: stream, UF: stream } }))
}

/** `pages` count from 1; without any, the files belong to the whole document. */
export async function addAttachments(
  document: PDFDocument,
  files: readonly File[],
  pages: readonly number[],
): Promise<void> {
  const { context } = document
  const named = nameTreeOf(document)
  for (const file of files) {
    const bytes = new Uint8Array(await file.arrayBuffer())
    if (!pages.length) {
      let key = file.name
      for (let count = 2; named.has(key); count++) key = `${file.name} (${count})`
      named.set(key, embedFile(document, file, bytes))
    }
    for (const number of pages) {
      const page = document.getPage(number - 1)
      const [a, b, c, d, e, f] = uprightMatrix(page)
      // The new mark stands beside those that are there already.
      const others = (page.node.Annots()?.asArray() ?? []).filter((ref) => {
        const dict = context.lookup(ref)
        return dict instanceof PDFDict && dict.get(name('Subtype')) === name('FileAttachment')
      })
      const left = 8 + others.length * (iconSize + 4)
      const top = uprightSize(page).height - 8
      const corner = (x: number, y: number) => [a * x + c * y + e, b * x + d * y + f] as const
      const [x1, y1] = corner(left, top - iconSize)
      const [x2, y2] = corner(left + iconSize, top)
      const note = context.obj({
        Type: 'Annot',
        Subtype: 'FileAttachment',
        Rect: [Math.min(x1, x2), Math.min(y1, y2), Math.max(x1, x2), Math.max(y1, y2)],
        Name: 'Paperclip',
        Contents: PDFHexString.fromText(file.name),
        FS: embedFile(document, file, bytes),
        F: 4,
      })
      page.node.addAnnot(context.register(note))
    }
  }
  if (!pages.length) writeNameTree(document, named)
}
