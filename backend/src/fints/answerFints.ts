import { type FunctionContext, readInput } from '../functions/edgeFunction'
import type { Bank } from './banks'

interface Call {
  uid: string
  input: Record<string, unknown>
  productId: string
  banks: readonly Bank[]
}

const refused = (status: number, error: string, message: string) =>
  Response.json({ ok: false, error, message }, { status })

/** Answers a device about its bank. Errors name no secret: only those that were written for people pass. */
export async function answerFints(
  request: Request,
  { caller, setting }: FunctionContext,
  work: (call: Call) => Promise<object> | object,
): Promise<Response> {
  const { readBanks } = await import('./banks')
  const known = await readBanks(setting)
  if (!known) return refused(501, 'FINTS_NOT_SET_UP', 'This server has no connection to banks.')
  if (!caller) return refused(401, 'FINTS_SIGNED_OUT', 'Sign in first.')
  const { FintsRefusal } = await import('./connections')
  const { BankSilentError } = await import('./bankHttp')
  try {
    const answer = await work({ ...known, uid: caller.uid, input: await readInput(request) })
    return Response.json({ ok: true, ...answer })
  } catch (error) {
    if (error instanceof FintsRefusal) return refused(422, error.code, error.message)
    if (error instanceof BankSilentError)
      return refused(504, 'FINTS_BANK_SILENT', 'The bank gives no answer. Try again later.')
    console.error(
      `A bank's answer was not understood (${error instanceof Error ? error.name : typeof error})`,
    )
    return refused(502, 'FINTS_BANK_UNCLEAR', 'The bank’s answer can’t be read.')
  }
}
