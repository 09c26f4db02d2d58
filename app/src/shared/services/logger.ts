export type LogLevel = 'info' | 'warn' | 'error'

export interface LogInput {
  message: string
  error?: unknown
  /** Module and function joined by a dot, as in "storageService.saveNow". */
  source?: string
  context?: unknown
}

export interface LogEntry {
  timestamp: string
  level: LogLevel
  message: string
  source?: string
  error?: unknown
}

const maxEntries = 500
const entries: LogEntry[] = []

const secretPath = /\/(sign|share|q|gq|rh)\/[^\s"'?#]+/gi
const secretValue = /\b([\w-]*(?:token|key|secret|password|signature)|code)=[^&\s"']+/gi
const signIn = /\/\/[^\s/@]+@/g
const bearer = /\b(Bearer\s+)[\w.~+/=-]+/gi

/** Addresses of public links and sign-ins carry access rights; they never reach a log or a report. */
export function maskSecrets(text: string): string {
  return text
    .replace(secretPath, '/$1/…')
    .replace(secretValue, '$1=…')
    .replace(signIn, '//…@')
    .replace(bearer, '$1…')
}

function maskError(error: unknown): unknown {
  if (typeof error === 'string') return maskSecrets(error)
  if (!(error instanceof Error)) return error
  const message = maskSecrets(error.message)
  if (message === error.message) return error
  const copy = new Error(message)
  copy.name = error.name
  copy.stack = error.stack ? maskSecrets(error.stack) : undefined
  return copy
}

function log(level: LogLevel, { message, error, source, context }: LogInput) {
  const entry: LogEntry = { timestamp: new Date().toISOString(), level, message: maskSecrets(message) }
  if (source) entry.source = source
  if (error !== undefined) entry.error = maskError(error)
  entries.push(entry)
  if (entries.length > maxEntries) entries.splice(0, entries.length - maxEntries)
  const details = [entry.error, context].filter((part) => part !== undefined && part !== null)
  console[level](source ? `[${source}] ${entry.message}` : entry.message, ...details)
}

export const reportError = (input: LogInput) => log('error', input)
export const reportWarn = (input: LogInput) => log('warn', input)
export const reportInfo = (input: LogInput) => log('info', input)
export const getErrorReports = (): readonly LogEntry[] => entries.slice()
