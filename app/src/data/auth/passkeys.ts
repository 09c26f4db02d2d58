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

/** Has the device make a passkey for this site. */
export async function createPasskey({ auth }: BackendClient, name: string): Promise<void> {
  const { error } = await auth.mfa.webauthn.register({ friendlyName: name }, anyNewPasskey)
  if (error) throw error
}

export async function answerWithPasskey({ auth }: BackendClient, factorId: string): Promise<void> {
  const { error } = await auth.mfa.webauthn.authenticate({ factorId }, anyPasskey)
  if (error) throw error
}
