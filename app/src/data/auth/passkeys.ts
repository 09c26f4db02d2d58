import type { BackendClient } from '@/data/backendClient'

type Passkeys = BackendClient['auth']['mfa']['webauthn']

/** By itself the library takes only security keys. An unknown kind counts as none: phones and laptops may answer too. */
const anyNewPasskey = {
  hints: [],
  attestation: 'none' as const,
  authenticatorSelection: { authenticatorAttachment: '' as AuthenticatorAttachment },
}
/** Any passkey will do. What else a browser has to know comes from the server. */
const anyPasskey = { hints: [] as string[] } as Parameters<Passkeys['authenticate']>[1]

/** Refusals of the browser, in place of those of the server. */
function ofBrowser(error: Error): Error {
  const refusal = findRefusal(error)
  if (!refusal) return error
  // Whether a passkey is missing here or somebody refused it, browsers don't tell.
  const code = refusal.name === 'InvalidStateError' ? 'passkey_known' : 'no_passkey'
  return Object.assign(new Error(error.message, { cause: error }), { code })
}

/** The library wraps what the browser says, once or twice. */
function findRefusal(error: unknown): DOMException | undefined {
  if (error instanceof DOMException) return error
  const { cause, originalError } = (error ?? {}) as { cause?: unknown; originalError?: unknown }
  const [refusal] = [cause, originalError].flatMap((inner) => (inner ? (findRefusal(inner) ?? []) : []))
  return refusal
}

/** Has the device make a passkey for this site. */
export async function createPasskey({ auth }: BackendClient, name: string): Promise<void> {
  const { error } = await auth.mfa.webauthn.register({ friendlyName: name }, anyNewPasskey)
  if (error) throw ofBrowser(error)
}

export async function answerWithPasskey({ auth }: BackendClient, factorId: string): Promise<void> {
  const { error } = await auth.mfa.webauthn.authenticate({ factorId }, anyPasskey)
  if (error) throw ofBrowser(error)
}
