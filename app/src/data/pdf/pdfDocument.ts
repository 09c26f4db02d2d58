import type { TDocumentDefinitions } from 'pdfmake/interfaces'
import type { Translate } from '@/i18n'
import type { Units } from '@/shared/utils/units'
import type { PdfTheme } from './snapshotTypes'

/** What every document is made with, beside its own data. */
export interface Paper {
  /** The language of the document, often not that of the screen. */
  locale: string
  /** Looks up a text in that language. English ones stand in the call: `t('powerCalculator.pdfTitle', 'Power Plan')`. */
  t: Translate
  /** The time of making, ISO 8601. Builders take every "today" from here. */
  createdAt: string
  colors: PdfTheme
}

/**
 * The data of each kind of document. Every file of `documents` adds its own kind, named like the file. Data is
 * copied to the worker, so it holds no functions.
 */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the files of `documents`
export interface PdfDocuments {}

export type DocumentKind = keyof PdfDocuments

/** The default export of a file of `documents`. */
export interface PdfDocument<Data> {
  /** Called again after texts were loaded, so it changes nothing outside. */
  build: (data: Data, paper: Paper) => TDocumentDefinitions | Promise<TDocumentDefinitions>
  /** Changes the finished file, for example to attach another one to it. */
  finish?: (
    file: Uint8Array<ArrayBuffer>,
    data: Data,
    paper: Paper,
  ) => Uint8Array<ArrayBuffer> | Promise<Uint8Array<ArrayBuffer>>
  /** The page that is printed where no PDF comes out; otherwise made from what `build` answers. */
  html?: (data: Data, paper: Paper) => string
}

/** Crosses into the worker. */
export interface PdfRequest<Kind extends DocumentKind = DocumentKind> {
  kind: Kind
  locale: string
  createdAt: string
  data: PdfDocuments[Kind]
  /** The units in which weights and lengths are written. */
  units?: Units
  /** "#336699", in place of the house colour. */
  accentColor?: string | undefined
}

/** What a worker is asked for: a document, or to load all that the next one needs, whose kind may be known. */
export type PdfWorkerWish = PdfRequest | { prepare: DocumentKind | null }

export type PdfWorkerAnswer = { success: true; blob: Blob } | { success: false; error: string }

/** Sent before the answer, any number of times. */
export interface PdfWorkerProgress {
  progress: number
}
