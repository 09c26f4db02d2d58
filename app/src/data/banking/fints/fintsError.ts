/** Why a bank can't be asked: `code` begins with "FINTS_", the message is for people. */
export class FintsError extends Error {
  override name = 'FintsError'
  readonly code: string
  /** What was tried. */
  readonly context: string
  constructor(code: string, message: string, context: string) {
    super(message)
    this.code = code
    this.context = context
  }
}
