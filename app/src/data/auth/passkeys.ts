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

/** The browser tells neither whether a passkey is missing here nor whether somebody refused it. */
export class NoPasskeyError extends Error {
  readonly code = 'no_passkey'
}

/** Refusals of the browser, in place of those of the server. */
const ofBrowser = (error: Error): Error =>
  isOfBrowser(error) ? new NoPasskeyError(error.message, { cause: error }) : error

/** The library wraps what the browser says, once or twice. */
function isOfBrowser(error: unknown): boolean {
  if (error instanceof DOMException) return true
  const { cause, originalError } = (error ?? {}) as { cause?: unknown; originalError?: unknown }
  return [cause, originalError].some((inner) => inner !== undefined && isOfBrowser(inner))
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
