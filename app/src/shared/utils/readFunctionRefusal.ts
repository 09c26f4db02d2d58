import { record } from './shape'

export interface FunctionRefusal {
  status: number
  headers: Headers
  /** Empty where the answer was a proxy's page, for example. */
  body: Record<string, unknown>
}

/** What a function of the server has answered in place of a result; null where no answer came. */
export async function readFunctionRefusal(error: { context?: unknown }): Promise<FunctionRefusal | null> {
  const { context } = error
  if (!(context instanceof Response)) return null
  const { status, headers } = context
  return { status, headers, body: record(await context.json().catch(() => null)) }
}
