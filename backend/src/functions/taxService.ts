import { type FunctionContext, refuse } from './edgeFunction'

/** What the service says that has the library of the tax office. */
export interface TaxAnswer {
  sent: boolean
  valid?: boolean
  returnCode: number | null
  transferTicket: string | null
  serverResponse: string
  errorText: string
}

const patience = 60_000
const longestXml = 2_000_000

const text = (value: unknown) => (typeof value === 'string' ? value : '')

/** The file that everything is about; null for what is none. */
export function readFiling({ xml, datenartVersion }: Record<string, unknown>) {
  const given = { xml: text(xml), datenartVersion: text(datenartVersion) }
  return given.xml && given.datenartVersion && given.xml.length <= longestXml ? given : null
}

export const notSetUp = () =>
  refuse(501, 'elster_not_configured', 'This server has no way to the tax office. Save the file instead.')

/**
 * Asks the service that `ELSTER_URL` names. Null where its answer is missing: what was sent may have arrived. Neither
 * question nor answer is logged, since certificates and PINs pass here.
 */
export async function askTaxService(
  step: 'validate' | 'submit' | 'status',
  question: object,
  { setting }: Pick<FunctionContext, 'setting'>,
): Promise<(TaxAnswer & { known?: boolean }) | null> {
  try {
    const response = await fetch(`${setting('ELSTER_URL')?.replace(/\/+$/, '')}/${step}`, {
      method: 'POST',
      headers: {
        'content-type': 'application/json',
        ...(setting('ELSTER_KEY') && { authorization: `Bearer ${setting('ELSTER_KEY')}` }),
      },
      body: JSON.stringify(question),
      redirect: 'error',
      signal: AbortSignal.timeout(patience),
    })
    if (!response.ok) throw new Error(`it answered ${response.status}`)
    const answer = (await response.json()) as Record<string, unknown>
    const verdict = step === 'validate' ? answer.valid : answer.known === false || answer.sent
    // Half an answer must not pass for "not filed": the same return would go out twice.
    if (typeof verdict !== 'boolean') throw new TypeError('it answered without a verdict')
    return {
      sent: answer.sent === true,
      valid: answer.valid === true,
      returnCode: Number.isFinite(answer.returnCode) ? (answer.returnCode as number) : null,
      transferTicket: text(answer.transferTicket) || null,
      serverResponse: text(answer.serverResponse),
      errorText: text(answer.errorText),
      ...('known' in answer && { known: answer.known === true }),
    }
  } catch (error) {
    console.error(`The tax service gave no answer to "${step}": ${(error as Error).name}`)
    return null
  }
}
