/*
 * Compares two PDF files in a worker and draws single pairs of pages on request. An 'open' message
 * starts the comparison, which posts each pair as soon as it is done and then 'done'. Between
 * pairs it pauses, so a 'show' message can be answered while the rest is still being compared.
 * Both share the open comparison and the list of pairs; errors of either go out as 'failed'.
 */
import { pause } from '@/shared/utils/pause'
import type { Pixels } from '../pdfium/openPdfium'
import { type PdfToolError, PdfToolFailure } from '../toolOutput'
import { openComparison, type PageDifference } from './openComparison'
import type { PagePair } from './pairPages'

export type CompareRequest =
  | { type: 'open'; files: readonly [File, File]; highlight: readonly [number, number, number] }
  | { type: 'show'; index: number }

export interface ShownPair {
  index: number
  before: ImageBitmap | null
  after: ImageBitmap | null
  over: ImageBitmap | null
}

export interface ComparedPage extends PageDifference {
  pair: PagePair
}

export type CompareReply =
  | { type: 'compared'; page: ComparedPage }
  | { type: 'done' }
  | { type: 'shown'; shown: ShownPair }
  | { type: 'failed'; error: PdfToolError }

const post = (reply: CompareReply, transfer: Transferable[] = []) => self.postMessage(reply, { transfer })
const fail = (error: unknown) =>
  post({
    type: 'failed',
    error: error instanceof PdfToolFailure ? error.reason : { code: 'WORKER_FAILED', message: String(error) },
  })
/** Lets waiting messages in. */
const toBitmap = (pixels: Pixels | null) =>
  pixels && createImageBitmap(new ImageData(pixels.data, pixels.width, pixels.height))

let comparison: Awaited<ReturnType<typeof openComparison>> | undefined
/**
 * In the order in which they were posted: the `index` of a 'show' request counts in this list.
 */
const pairs: PagePair[] = []
let highlight: readonly [number, number, number] = [0, 0, 0]
let wanted = 0

async function compareAll(files: readonly [File, File]) {
  comparison = await openComparison(files)
  for (const pair of comparison.findPairs()) {
    // Stored before it is posted, so that whoever hears of a pair can ask for it at once.
    pairs.push(pair)
    post({ type: 'compared', page: { pair, ...comparison.comparePair(pair) } })
    await pause()
  }
  post({ type: 'done' })
}

async function show(index: number) {
  // If 4 is asked for while 3 pauses here, 3 finds `wanted` changed and ends without a reply. Not
  // every request is answered, so the reply carries its index.
  wanted = index
  await pause()
  const pair = pairs[index]
  // Whoever hurries on to the next difference need not wait for the pages in between.
  if (!comparison || !pair || wanted !== index) return
  const { before, after, over } = comparison.show(pair, highlight)
  const [a, b, c] = await Promise.all([toBitmap(before), toBitmap(after), toBitmap(over)])
  post(
    { type: 'shown', shown: { index, before: a, after: b, over: c } },
    [a, b, c].filter((bitmap) => bitmap !== null),
  )
}

self.onmessage = ({ data }: MessageEvent<CompareRequest>) => {
  if (data.type === 'show') void show(data.index).catch(fail)
  else {
    highlight = data.highlight
    void compareAll(data.files).catch(fail)
  }
}
