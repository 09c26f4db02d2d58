/*
 * Talks to banks by way of the server's functions and turns what goes wrong there into a
 * `FintsError` with a code. The relay's methods go through `ask`, which opens the client for each
 * request and hands it to `invokeFintsEdge`. What is secret passes through `seal` first, which
 * fetches the server's key and encrypts with it. `connect` answers with a `credentialId`, which
 * the later calls take to name the connection.
 */
import type { BankStep } from '@common/banking/fints'
import { type BackendClient, loadBackendClient } from '@/data/backendClient'
import { isRecord, ownValue } from '@/shared/utils/plain'
import { readFunctionRefusal } from '@/shared/utils/readFunctionRefusal'
import { FintsError } from '../fints/fintsError'
import { encryptFintsSecret } from '../fints/fintsPinCrypto'

type Client = Pick<BackendClient, 'functions'>

/**
 * Brings codes into one form: "bad_pin" becomes "FINTS_BAD_PIN", while a code that has the prefix
 * already stays as it is.
 */
const codeOf = (code: string) => (code.startsWith('FINTS_') ? code : `FINTS_${code.toUpperCase()}`)

/** Asks one of the server's functions for banks. Every failure is a `FintsError`. */
export async function invokeFintsEdge<Answer extends object>(
  client: Client | null | undefined,
  name: string,
  body: object = {},
  context = name,
): Promise<Answer> {
  const fail = (code: string, message: string) => new FintsError(code, message, context)
  if (!client?.functions) throw fail('FINTS_TRANSPORT_ERROR', 'The backend client is unavailable.')
  const answer = await client.functions.invoke(name, { body }).catch((error: unknown) => {
    throw fail('FINTS_TRANSPORT_ERROR', (error as Error).message || 'Network error calling FinTS.')
  })
  if (answer.error) {
    const refusal = await readFunctionRefusal(answer.error)
    // A refusal that can't be read leaves both undefined, so that the general transport error at
    // the end applies.
    const { error, message } = refusal?.body ?? {}
    // Whoever has no account is turned away before the function runs.
    if (refusal?.status === 401) throw fail('FINTS_SIGNED_OUT', String(message ?? ''))
    if (typeof error === 'string' && error) throw fail(codeOf(error), String(message ?? ''))
    throw fail('FINTS_TRANSPORT_ERROR', answer.error.message || 'FinTS edge function error.')
  }
  const { data } = answer
  // A call that went through can still carry a failure in its body. Just a literal `false` counts
  // as one, so an answer without `ok` passes.
  if (!isRecord(data) || data.ok === false) {
    throw fail(
      codeOf(String(ownValue(data, 'error') ?? 'FINTS_TRANSPORT_ERROR')),
      String(ownValue(data, 'message') ?? ''),
    )
  }
  return data as Answer
}

export type BankReply = BankStep & { credentialId: string }

interface Choice {
  credentialId: string
  methodId?: number
  medium?: string
  tan?: string
}

/** Banks that the server reaches for this device. Logins, PINs and TANs leave it encrypted, and are kept nowhere. */
export function createFintsRelay(openClient: () => Promise<Client | null> = loadBackendClient) {
  const ask = async <Answer extends object>(name: string, body?: object) =>
    invokeFintsEdge<Answer>(await openClient(), name, body)
  /** The server has a new key after each start. */
  const seal = async (secrets: Readonly<Record<string, string>>) => {
    // Fetched anew for each call, and one key seals all secrets of that call.
    const key = await ask<{ keyId: string; publicJwk: JsonWebKey }>('fints-pubkey')
    const sealed = await Promise.all(
      Object.entries(secrets).map(async ([name, secret]) => [name, await encryptFintsSecret(secret, key)]),
    )
    return Object.fromEntries(sealed) as Record<string, string>
  }
  return {
    listInstitutions: async () =>
      (await ask<{ institutions: { id: string; name: string }[] }>('fints-institutions')).institutions,
    connect: async (bankId: string, secrets: { login: string; pin: string }) =>
      ask<BankReply>('fints-connect', { bankId, ...(await seal(secrets)) }),
    // `tan` is taken out of the choice so that it can't slip into the body in plain text; it comes
    // back sealed. Without one, nothing is spread and no key is fetched.
    proceed: async ({ tan, ...choice }: Choice) =>
      ask<BankReply>('fints-continue', { ...choice, ...(tan && (await seal({ tan }))) }),
    fetchTransactions: (credentialId: string, account: string, from: string | null) =>
      ask<BankReply>('fints-transactions', { credentialId, account, from }),
    getConnectionStatus: (credentialId: string) =>
      ask<{ active: boolean; status: 'active' | 'requires_tan' }>('fints-status', { credentialId }),
    revoke: (credentialId: string) => ask('fints-revoke', { credentialId }),
  }
}
