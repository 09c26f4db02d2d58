/** What the assistant reads when something can't be done: a code that its guide explains, and what to do. */
export class ToolError extends Error {
  constructor(code: string, message: string) {
    super(`${code}: ${message}`)
  }
}
