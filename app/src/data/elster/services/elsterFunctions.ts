import { needBackendClient } from '@/data/backendClient'
import { readFunctionRefusal } from '@/shared/utils/readFunctionRefusal'
import { text } from '@/shared/utils/shape'

const notConfigured = 'elster_not_configured'

interface Filing {
  xml: string
  datenartVersion: string
}

export interface ValidationResult {
  /** False where the server has no way to the tax office. */
  available: boolean
  valid: boolean
  returnCode: number | null
  message: string
}

export interface SubmissionResult {
  available: boolean
  sent: boolean
  returnCode: number | null
  transferTicket: string | null
  serverResponse: string
  message: string
}

/** A refusal with its code; without one the answer got lost, and the return may have been filed. */
export class ElsterError extends Error {
  readonly code: string | undefined
  constructor(message: string, code?: string) {
    super(message)
    this.code = code
  }
}

/** Asks the server; null where that offers none of this. */
async function ask(name: string, body: object, failed: string): Promise<Record<string, unknown> | null> {
  const client = await needBackendClient()
  const { data, error } = await client.functions.invoke<Record<string, unknown>>(name, { body })
  if (error) {
    const refusal = await readFunctionRefusal(error)
    if (!refusal) throw new ElsterError(error.message || failed)
    const { status, body: answer } = refusal
    const code = text(answer.error) || text(answer.code) || undefined
    if (status === 501 || code === notConfigured) return null
    throw new ElsterError(text(answer.message) || error.message || failed, code)
  }
  return data?.error === notConfigured ? null : (data ?? {})
}

const code = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : null)

function need(operation: string, given: Readonly<Record<string, string>>) {
  for (const [name, value] of Object.entries(given)) {
    if (!value) throw new Error(`${operation}: ${name} is required`)
  }
}

export async function validateElsterXml({ xml, datenartVersion }: Filing): Promise<ValidationResult> {
  need('validateElsterXml', { xml, datenartVersion })
  const answer = await ask('elster-validate', { xml, datenartVersion }, 'ELSTER validation request failed')
  return {
    available: answer !== null,
    valid: answer?.valid === true,
    returnCode: code(answer?.returnCode),
    message: text(answer?.errorText),
  }
}

async function submit(name: string, body: object): Promise<SubmissionResult> {
  const answer = await ask(name, body, 'ELSTER submission request failed')
  return {
    available: answer !== null,
    sent: answer?.sent === true,
    returnCode: code(answer?.returnCode),
    transferTicket: text(answer?.transferTicket) || null,
    serverResponse: text(answer?.serverResponse),
    message: text(answer?.errorText),
  }
}

/** Unused so far: sends a file that the tax office throws away. */
export function submitTestElsterFiling({
  xml,
  datenartVersion,
  certKey,
}: Filing & { certKey: string | null }): Promise<SubmissionResult> {
  need('submitTestElsterFiling', { xml, datenartVersion })
  return submit('elster-submit-test', { xml, datenartVersion, certKey })
}

/** The token stands for this one filing: the same one is never filed twice. */
export function submitElsterFiling({
  xml,
  datenartVersion,
  certBase64,
  pin,
  token,
}: Filing & { certBase64: string; pin: string; token: string }): Promise<SubmissionResult> {
  need('submitElsterFiling', { xml, datenartVersion, certBase64, pin })
  return submit('elster-submit', { xml, datenartVersion, certBase64, pin, token })
}

/** What became of a filing whose answer got lost. Without a certificate nothing can be filed by it. */
export const askForFiling = (token: string): Promise<SubmissionResult> => submit('elster-submit', { token })
