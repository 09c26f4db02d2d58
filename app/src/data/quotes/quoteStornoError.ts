/**
 * Turns an error code of the server into a typed error. A code from this table gives an error with
 * that code and the server's message, or the text here where the message is missing or empty;
 * other values give undefined.
 */
const messages = {
  Q0001: 'Quote not found or not owned',
  Q0002: 'Quote already cancelled',
  Q0003: 'Cannot Storno a draft / pending / Storno quote',
  P0030: 'Quote status does not permit a Storno transition (P0030)',
} as const

export type QuoteStornoCode = keyof typeof messages

export class QuoteStornoRpcError extends Error {
  readonly code: QuoteStornoCode
  constructor(code: QuoteStornoCode, message: string) {
    super(message)
    this.code = code
  }
}

/** Why the server doesn't cancel a quote; nothing for failures of another kind. */
export const quoteStornoError = (code: unknown, message?: string): QuoteStornoRpcError | undefined =>
  typeof code === 'string' && Object.hasOwn(messages, code)
    ? new QuoteStornoRpcError(code as QuoteStornoCode, message || messages[code as QuoteStornoCode])
    : undefined
