/*
 * Holds the work behind the PDF worker scripts and the table by which answerCommands finds it. A
 * command takes the request, may note percents or texts on the way, and returns the fields of its
 * success reply; whatever it throws becomes the error reply. Changes to a document go through
 * edit, while compress and linearize call qpdf directly. Modules are imported inside the commands,
 * so a worker loads only what its job needs.
 */
import type { PDFDocument } from '@cantoo/pdf-lib'
import { messageOf } from '@/shared/utils/plain'
import { parsePageRange } from '../parsePageRange'
import { PdfToolFailure, type ProcessorOutput } from '../toolOutput'

/** Percent, or what is being done. */
type NoteProgress = (progress: number | string) => void
/**
 * The request is typed never so that commands with different requests fit into one table; the
 * caller has to cast, and nothing checks the fields at run time.
 */
type Command = (request: never, note: NoteProgress) => Promise<Record<string, unknown>>

interface Attaching {
  pdfBuffer: ArrayBuffer
  attachmentBuffers: readonly ArrayBuffer[]
  attachmentNames: readonly string[]
  attachmentLevel?: 'document' | 'page'
  pageRange?: string
}
interface OneFile {
  fileBuffer: ArrayBuffer
  fileName: string
}

const damaged = `The PDF file has structural issues and cannot be processed. The file may be corrupted, incomplete, or created with non-standard tools. Please try:

• Opening and re-saving the PDF in another PDF viewer
• Using a different PDF file
• Repairing the PDF with a PDF repair tool`

/**
 * Turns a returned failure into a thrown one. Only its message is kept, so the code of the reason
 * is lost from here on.
 */
const bytesOf = async (output: ProcessorOutput): Promise<ArrayBuffer> => {
  if (!output.success) throw new Error(output.error.message)
  return output.result.arrayBuffer()
}

/**
 * Wraps the buffer as a file, because editFile works on files, and gives back the bytes of the
 * changed document. Its progress is dropped, as the commands note their own steps.
 */
async function edit(buffer: ArrayBuffer, change: (document: PDFDocument) => unknown): Promise<ArrayBuffer> {
  const { editFile } = await import('../qpdf/editFile')
  return bytesOf(await editFile(new File([buffer], 'file.pdf'), { name: 'file', edit: change }, () => {}))
}

/** The attachments that can be read, each with its place in the whole list. */
async function readAttachments(buffer: ArrayBuffer, name: string) {
  const [{ readFile }, { listAttachments }] = await Promise.all([
    import('../qpdf/editFile'),
    import('../attachments/attachments'),
  ])
  // The index is counted before damaged entries fall out: if the second of three can't be read,
  // the result has 0 and 2. So it still fits removeAttachments, which counts through the full
  // list.
  return listAttachments(await readFile(new File([buffer], name))).flatMap((attachment, index) => {
    try {
      // The slice cuts out just the bytes of this attachment. The buffer behind them may hold
      // more, and answerCommands hands over whole buffers.
      return [{ index, name: attachment.name, page: attachment.page, data: attachment.read().slice().buffer }]
    } catch {
      return [] // Damaged: the others count all the same.
    }
  })
}

/**
 * Attaches the files to the document or to pages of it. The range can only be checked inside the
 * edit, as it takes the open document to know the page count.
 */
async function addAttachments(request: Attaching) {
  const { pdfBuffer, attachmentBuffers, attachmentNames, attachmentLevel, pageRange = '' } = request
  const { addAttachments: attach } = await import('../attachments/attachments')
  const change = async (document: PDFDocument) => {
    const isForPages = attachmentLevel === 'page'
    if (isForPages && !pageRange) throw new Error('Page range is required for page-level attachments.')
    // An empty list stands for the document as a whole. For pages it would mean that the range hit
    // nothing, so that case is refused on the next line.
    const pages = isForPages ? parsePageRange(pageRange, document.getPageCount()) : []
    if (isForPages && !pages.length) throw new Error('Invalid page range specified.')
    // One file after the other, so that the order stays as given and an error can name the file
    // that caused it. A missing name becomes "file".
    for (const [index, buffer] of attachmentBuffers.entries()) {
      const name = attachmentNames[index] ?? 'file'
      await attach(document, [new File([buffer], name)], pages).catch((error: unknown) => {
        throw new Error(`Failed to attach file ${name}: ${messageOf(error)}`)
      })
    }
  }
  try {
    return { modifiedPDF: await edit(pdfBuffer, change) }
  } catch (error) {
    // Errors thrown with a text of their own, such as the one for a missing range, pass through
    // unchanged. Only a PdfToolFailure is reworded, with the long advice for a malformed file and
    // a short text for the rest.
    if (!(error instanceof PdfToolFailure)) throw error
    throw new Error(error.reason.code === 'PDF_MALFORMED' ? damaged : `Failed to load PDF: ${error.message}`)
  }
}

/**
 * Makes a handler for catch that always throws, with the file name put before the reason. It is
 * shared by listing and removing.
 */
const sayWhich = (fileName: string) => (error: unknown) => {
  throw new Error(`Failed to load PDF: ${fileName}. Error: ${messageOf(error)}`)
}

async function removeAttachments(request: OneFile & { attachmentsToRemove?: readonly number[] }) {
  const { fileBuffer, fileName, attachmentsToRemove = [] } = request
  const { listAttachments } = await import('../attachments/attachments')
  const change = (document: PDFDocument) => {
    // The list is taken once before anything is removed, so the numbers don't shift: [0, 1]
    // removes the first two and not the first and third. Numbers outside the list are ignored.
    for (const [index, attachment] of listAttachments(document).entries()) {
      if (attachmentsToRemove.includes(index)) attachment.remove()
    }
  }
  return { modifiedPDF: await edit(fileBuffer, change).catch(sayWhich(fileName)), fileName }
}

async function extractAttachments(request: {
  fileBuffers: readonly ArrayBuffer[]
  fileNames: readonly string[]
}) {
  const { nameAttachment } = await import('../attachments/nameAttachment')
  // Shared by all files of the request, so that equal names from different PDFs are kept apart
  // too.
  const taken = new Set<string>()
  const attachments = []
  for (const [index, buffer] of request.fileBuffers.entries()) {
    const source = request.fileNames[index] ?? 'file.pdf'
    // A file that can't be read leaves only itself out.
    for (const attachment of await readAttachments(buffer, source).catch(() => [])) {
      // The ending is cut in any case of letters: "Report.PDF" gives "Report". The name has to be
      // added to taken before the next one is made, or two attachments could get the same.
      const name = nameAttachment(attachment, source.replace(/\.pdf$/i, ''), taken)
      taken.add(name)
      attachments.push({ ...attachment, name })
    }
  }
  // Files that could not be read count as having none, so this is also the answer when every file
  // failed.
  if (!attachments.length) throw new Error('No attachments were found in the selected PDF(s).')
  return { attachments }
}

/** How a file is written, by the quality of what comes out: "low" is the smallest. */
const writings: Readonly<Record<string, readonly string[]>> = {
  low: ['--object-streams=generate', '--recompress-flate', '--compression-level=9'],
  medium: ['--object-streams=generate', '--recompress-flate'],
  high: ['--object-streams=preserve'],
  maximum: ['--stream-data=preserve'],
}

/**
 * Rewrites the file with the chosen settings and reports both sizes. The progress goes in fixed
 * steps from 20 to 100, and the success reply follows the last of them.
 */
async function compress(
  { pdfData, options }: { pdfData: ArrayBuffer; options: { quality?: string; removeMetadata?: boolean } },
  note: NoteProgress,
) {
  const [{ openQpdf }, { removeProperties }] = await Promise.all([
    import('../qpdf/openQpdf'),
    import('../metadata/properties'),
  ])
  const { quality = '', removeMetadata } = options
  try {
    const qpdf = await openQpdf([new File([pdfData], 'file.pdf')])
    // The count itself is not used; qpdf has to get through the file here before the first
    // progress is noted.
    qpdf.run(['--show-npages', '/1.pdf'])
    note(20)
    // The edited file takes the place of the input under the same path, so the run below needs no
    // second case.
    if (removeMetadata) qpdf.write('/1.pdf', new Uint8Array(await edit(pdfData, removeProperties)))
    note(40)
    note(60)
    // An unknown or missing quality adds no flags, and qpdf writes with its defaults.
    // Object.hasOwn keeps inherited names such as "toString" from being found.
    const writing = Object.hasOwn(writings, quality) ? writings[quality] : undefined
    qpdf.run(['/1.pdf', ...(writing ?? []), '/out.pdf'])
    note(80)
    const pdfBytes = qpdf.take('/out.pdf').slice().buffer
    note(100)
    return { pdfBytes, originalSize: pdfData.byteLength, compressedSize: pdfBytes.byteLength }
  } catch (error) {
    // Callers get a fixed text for a locked file; other errors go on as they are.
    if (error instanceof PdfToolFailure && error.reason.code === 'PDF_ENCRYPTED')
      throw new Error('The PDF file is encrypted. Please decrypt it first.')
    throw error
  }
}

/**
 * Writes the file so that a viewer can show the first page before the rest has arrived. The sizes
 * before and after go into the reply.
 */
async function linearize({ pdfData }: { pdfData: ArrayBuffer }, note: NoteProgress) {
  note(10)
  const { openQpdf } = await import('../qpdf/openQpdf')
  const qpdf = await openQpdf([new File([pdfData], 'file.pdf')])
  note(30)
  note(50)
  qpdf.run(['/1.pdf', '--linearize', '/output.pdf'])
  note(80)
  // Counted in the written file and not in the input, and as a number, since qpdf prints text.
  const pageCount = Number(qpdf.run(['--show-npages', '/output.pdf']))
  const pdfBytes = qpdf.take('/output.pdf').slice().buffer
  if (!pdfBytes.byteLength) throw new Error('Linearization resulted in an empty file.')
  note(95)
  return { pdfBytes, originalSize: pdfData.byteLength, linearizedSize: pdfBytes.byteLength, pageCount }
}

interface ContentsRequest {
  pdfData: ArrayBuffer
  title: string
  fontSize: number
  fontFamily: string
  addBookmark: boolean
}

/**
 * All fields but the bytes go on to drawContents as settings. If it throws, as for a PDF without
 * bookmarks, the message reaches the caller as the error reply.
 */
async function generateContents({ pdfData, ...settings }: ContentsRequest, note: NoteProgress) {
  note('Generating table of contents...')
  const { drawContents } = await import('../draw/drawContents')
  const bytes = await edit(pdfData, (document) => drawContents(document, settings))
  // A Blob has no ArrayBuffer among its own fields, so answerCommands finds nothing to transfer
  // and the Blob is sent as it is.
  return { pdfBlob: new Blob([bytes], { type: 'application/pdf' }) }
}

/** Commands by script: each acts on its own only. The text is said where a failure has none. */
export const commands: Readonly<
  Record<string, Readonly<Record<string, { run: Command; fallback: string }>>>
> = {
  'add-attachments': {
    'add-attachments': {
      run: addAttachments,
      fallback: 'Unknown error occurred while adding attachments.',
    },
  },
  'edit-attachments': {
    'get-attachments': {
      // Reads without changing the file and returns the bytes along with names and pages. The
      // indexes in this answer are the ones that "edit-attachments" takes for removal.
      run: async ({ fileBuffer, fileName }: OneFile) => ({
        attachments: await readAttachments(fileBuffer, fileName).catch(sayWhich(fileName)),
        fileName,
      }),
      fallback: 'Unknown error occurred during attachment listing.',
    },
    'edit-attachments': {
      run: removeAttachments,
      fallback: 'Unknown error occurred during attachment editing.',
    },
  },
  'extract-attachments': {
    'extract-attachments': {
      run: extractAttachments,
      fallback: 'Unknown error occurred during attachment extraction.',
    },
  },
  compress: { compress: { run: compress, fallback: 'Unknown error during compression.' } },
  linearize: { linearize: { run: linearize, fallback: 'Unknown error during linearization.' } },
  'table-of-contents-v2': {
    'generate-toc': {
      run: generateContents,
      fallback: 'Unknown error occurred during table of contents generation.',
    },
  },
}
