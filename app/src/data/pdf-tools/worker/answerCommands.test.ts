/*
 * Checks the replies of the worker commands against real PDFs built in the test: the names of the
 * fields, the progress numbers and the error texts. Each request goes through ask, which collects
 * what would be posted. The attachment test is a chain in which the file from one command is the
 * input of the next.
 */
import { fileURLToPath } from 'node:url'
import { expect, it, vi } from 'vitest'
import { makePdf } from '../testing/testPdfs'
import { answerCommands } from './answerCommands'

// The ?url import gives an address for the browser; in Node the engine needs a path on the disk,
// so the module is replaced by one.
vi.mock('@neslinesli93/qpdf-wasm/dist/qpdf.wasm?url', () => ({
  default: fileURLToPath(import.meta.resolve('@neslinesli93/qpdf-wasm/dist/qpdf.wasm')),
}))

/**
 * Each call sets up its own handler and waits until the request is answered. A script that
 * answerCommands doesn't know gives null, and then the replies stay empty and last is undefined.
 */
async function ask(script: string, request: object) {
  const replies: Record<string, unknown>[] = []
  await answerCommands(script, (reply) => replies.push(reply))?.(request)
  return { replies, last: replies.at(-1) as Record<string, never> }
}

it('attaches, lists, removes and extracts with the fields that were agreed on', async () => {
  const pdfBuffer = await (await makePdf('a.pdf', ['A', 'B', 'C'])).arrayBuffer()
  const text = new TextEncoder().encode('plan').buffer
  // The same name twice, so that the numbering of equal names is tested as well.
  const files = { attachmentBuffers: [text, text], attachmentNames: ['plan.txt', 'plan.txt'] }
  const add = (more: object) =>
    ask('add-attachments', { command: 'add-attachments', pdfBuffer, ...files, ...more })
  // Two files on each of pages 1 and 3 make four attachments. The reply is only stored here and no
  // buffer is transferred, so modifiedPDF can be used in several requests.
  const { modifiedPDF } = (await add({ attachmentLevel: 'page', pageRange: '1,3' })).last
  const file = { fileBuffer: modifiedPDF, fileName: 'Report.PDF' }
  const listed = await ask('edit-attachments', { command: 'get-attachments', ...file })
  expect(listed.last).toMatchObject({
    status: 'success',
    attachments: [0, 1, 2, 3].map((index) => ({ index, name: 'plan.txt', page: index < 2 ? 1 : 3 })),
  })
  // Without index 0, page 1 keeps one attachment and page 3 keeps two, which is why only the last
  // name below gets "_1".
  const fewer = await ask('edit-attachments', {
    command: 'edit-attachments',
    ...file,
    attachmentsToRemove: [0],
  })
  const found = await ask('extract-attachments', {
    command: 'extract-attachments',
    fileBuffers: [fewer.last.modifiedPDF],
    fileNames: ['Report.PDF'],
  })
  expect(found.last.attachments).toMatchObject([
    { name: 'Report_page1_plan.txt' },
    { name: 'Report_page3_plan.txt' },
    { name: 'Report_page3_plan_1.txt' },
  ])
  // The range is left out on purpose: the error text is part of what callers rely on.
  expect((await add({ attachmentLevel: 'page' })).last).toEqual({
    status: 'error',
    message: 'Page range is required for page-level attachments.',
  })
})

it('tells how far it is, counts the real pages, and leaves the commands of others alone', async () => {
  const pdfData = await (await makePdf('a.pdf', ['A', 'B'])).arrayBuffer()
  const { replies, last } = await ask('linearize', { command: 'linearize', pdfData })
  // Replies without a progress field add nothing to the list, so only the numbers are compared, in
  // their order.
  expect(replies.flatMap(({ progress }) => progress ?? [])).toEqual([10, 30, 50, 80, 95])
  expect(last).toMatchObject({ status: 'success', pageCount: 2, originalSize: pdfData.byteLength })
  const smaller = await ask('compress', { command: 'compress', pdfData, options: { quality: 'low' } })
  expect(smaller.replies.flatMap(({ progress }) => progress ?? [])).toEqual([20, 40, 60, 80, 100])
  // The command exists, but under another script, so there is not even an error reply.
  expect((await ask('compress', { command: 'linearize', pdfData })).replies).toEqual([])
})

it('generates contents, and says why it can not', async () => {
  const pdfData = await (await makePdf('a.pdf', ['A'])).arrayBuffer()
  const request = { command: 'generate-toc', title: 'Contents', fontSize: 12, fontFamily: 'helv' }
  const { replies, last } = await ask('table-of-contents-v2', { ...request, pdfData, addBookmark: true })
  expect(replies[0]).toEqual({ type: 'status', message: 'Generating table of contents...' })
  expect(last).toEqual({ status: 'success', pdfBlob: expect.any(Blob) })
  const { PDFDocument } = await import('@cantoo/pdf-lib')
  // The slice makes a buffer that holds exactly the saved bytes; the one behind the array could be
  // longer.
  const empty = (await (await PDFDocument.create()).save()).slice().buffer
  expect((await ask('table-of-contents-v2', { ...request, pdfData: empty })).last).toEqual({
    status: 'error',
    message: 'This PDF does not have any bookmarks.',
  })
})
