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
  /** For logs; people read the text of `i18nKey`. */
  message: string
  i18nKey: `scanner.error.${ScannerErrorKind}`
  /** Whether the same file may be read when tried again. */
  recoverable: boolean
  pageNumber?: number
  context?: Record<string, string | number>
  /** For diagnosis only: no screen shows it. */
  cause?: unknown
}

export type Result<T> = { ok: true; data: T } | { ok: false; error: ScannerError }
export const ok = <T>(data: T): Result<T> => ({ ok: true, data })

const recoverable = new Set<ScannerErrorKind>([
  'timeout',
  'aborted',
  'engine-init',
  'worker-crashed',
  'quota-exceeded',
  'unknown',
])

export const scannerError = (
  kind: ScannerErrorKind,
  more: Pick<ScannerError, 'pageNumber' | 'context' | 'cause'> = {},
): ScannerError => ({
  kind,
  message: `Reading failed: ${kind}`,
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
export const getErrorAffordance = (kind: ScannerErrorKind): Affordance => affordances[kind]
