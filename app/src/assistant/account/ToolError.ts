/** What the assistant reads when something can't be done: a code that its guide explains, and what to do. */
export class ToolError extends Error {
  constructor(code: string, message: string) {
    super(`${code}: ${message}`)
  }
}

/** A record that was named and isn't there, or can't be read here. */
export class MissingRecord extends ToolError {
  /** The key of its kind. */
  readonly key: string
  readonly id: string

  constructor(key: string, id: string, message: string) {
    super('NOT_FOUND', message)
    this.key = key
    this.id = id
  }
}
