/** Why a paper could not be read. */
export const SCANNER_ERROR_KINDS = [
  'timeout',
  'aborted',
  'pdf-encrypted',
  'pdf-decode',
  'pdf-empty',
  'lang-mismatch',
  'engine-init',
  'worker-crashed',
  'quota-exceeded',
  'unsupported-format',
  'unknown',
] as const
export type ScannerErrorKind = (typeof SCANNER_ERROR_KINDS)[number]

export interface ScannerError {
  kind: ScannerErrorKind
  /** What happened and what helps, in English; `i18nKey` has it in other languages. */
  message: string
  i18nKey: `scanner.error.${ScannerErrorKind}`
  /** Whether the same file may be read when tried again. */
  recoverable: boolean
  pageNumber?: number
  context?: Record<string, string | number>
  /** The cause, for diagnosis only: no screen shows it. */
  cause?: unknown
}

export type Result<T> = { ok: true; data: T } | { ok: false; error: ScannerError }
export const ok = <T>(data: T): Result<T> => ({ ok: true, data })

const messages: Record<ScannerError['i18nKey'], string> = {
  'scanner.error.timeout': 'Reading took too long. Run it again, or fill in the form by hand.',
  'scanner.error.aborted': 'Reading was stopped',
  'scanner.error.pdf-encrypted': 'This PDF has a password. Save it without one, then choose it again.',
  'scanner.error.pdf-decode': 'This PDF is damaged. Choose another copy, or take a photo.',
  'scanner.error.pdf-empty': 'Only the first {pageCap} of {totalPages} pages were read',
  'scanner.error.lang-mismatch': 'This text is neither German nor English. Check each field.',
  'scanner.error.engine-init': "Text recognition didn't start. Go online once, then run it again.",
  'scanner.error.worker-crashed': 'Reading broke off. Run it again, or take the photo from closer.',
  'scanner.error.quota-exceeded': "This device is full, so the recognized text wasn't kept",
  'scanner.error.unsupported-format': 'Only pictures and PDFs can be read. The file is kept as it is.',
  'scanner.error.unknown': "This file couldn't be read. Fill in the form by hand.",
}

const recoverable = new Set<ScannerErrorKind>([
  'timeout',
  'aborted',
  'engine-init',
  'worker-crashed',
  'quota-exceeded',
  'unknown',
])

/** Says why a paper could not be read, as an answer has it. */
export const scannerError = (
  kind: ScannerErrorKind,
  more: Pick<ScannerError, 'pageNumber' | 'context' | 'cause'> = {},
): ScannerError => ({
  kind,
  message: messages[`scanner.error.${kind}`],
  i18nKey: `scanner.error.${kind}`,
  recoverable: recoverable.has(kind),
  ...more,
})
export const failed = (error: ScannerError): Result<never> => ({ ok: false, error })

interface Affordance {
  display: 'toast' | 'banner' | 'modal'
  /** What helps: reading once more, another file, or filling in the form. */
  primaryAction: 'retry' | 'replace' | 'dismiss'
}

const affordances: Record<ScannerErrorKind, Affordance> = {
  timeout: { display: 'toast', primaryAction: 'retry' },
  aborted: { display: 'toast', primaryAction: 'retry' },
  'pdf-encrypted': { display: 'banner', primaryAction: 'replace' },
  'pdf-decode': { display: 'banner', primaryAction: 'replace' },
  'pdf-empty': { display: 'banner', primaryAction: 'dismiss' },
  'lang-mismatch': { display: 'toast', primaryAction: 'dismiss' },
  'engine-init': { display: 'modal', primaryAction: 'retry' },
  'worker-crashed': { display: 'banner', primaryAction: 'retry' },
  'quota-exceeded': { display: 'toast', primaryAction: 'dismiss' },
  'unsupported-format': { display: 'toast', primaryAction: 'replace' },
  unknown: { display: 'toast', primaryAction: 'retry' },
}
/** Unused so far: how a screen shows such a failure, and what helps. */
export const getErrorAffordance = (kind: ScannerErrorKind): Affordance => affordances[kind]
