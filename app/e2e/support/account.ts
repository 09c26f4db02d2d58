import { randomInt, randomUUID } from 'node:crypto'
import type { BrowserContext } from '@playwright/test'
import { createClient, isAuthRetryableFetchError } from '@supabase/supabase-js'

export const password = 'a good long password'

interface Mail {
  to: string
  text: string
}

/** Somebody with an account who has agreed to cloud sync; `signIn` gives a browser their session. */
export async function createAccount(origin: string) {
  const { anonKey } = (await (await fetch(`${origin}/api/config`)).json()) as { anonKey: string }
  // One network may ask for a few mails in an hour only, and the journeys make more accounts than that.
  const network = [10, randomInt(256), randomInt(256), randomInt(256)].join('.')
  const createDevice = () =>
    createClient(origin, anonKey, {
      global: { headers: { 'x-forwarded-for': network } },
      auth: { persistSession: false, autoRefreshToken: false },
      realtime: { transport: class {} as never }, // older versions of Node.js have none, and nobody listens here
    })
  const email = `${randomUUID()}@example.org`
  const first = createDevice()
  const { data, error } = await first.auth.signUp({ email, password })
  if (error) throw error
  const mails = (await (await fetch(`${origin}/api/mails`)).json()) as Mail[]
  const link = /http\S+/.exec(mails.find(({ to }) => to === email)?.text ?? '')?.[0] ?? origin
  const token_hash = new URL(link).searchParams.get('token_hash') ?? ''
  const proof = { token_hash, type: 'signup' as const, sign_ups: [data.user?.id] }
  const confirmed = await first.auth.verifyOtp(proof)
  if (confirmed.error) throw confirmed.error
  const consent = {
    consent_type: 'cloud_sync',
    privacy_policy_version: '1',
    consent_text_hash: '',
    consent_locale: 'en',
  }
  const recorded = await first.functions.invoke('record-consent', { body: consent })
  if (recorded.error) throw recorded.error

  return {
    email,
    /** A signed-in client, for what this person does outside the browser. */
    device: first,
    async signIn(context: BrowserContext) {
      const ask = () => createDevice().auth.signInWithPassword({ email, password })
      let { data, error } = await ask()
      // A server that was started anew has dropped connections that are kept for it here.
      if (error && isAuthRetryableFetchError(error)) ({ data, error } = await ask())
      if (error) throw error
      await context.addInitScript((session) => {
        if (sessionStorage.getItem('signed-in')) return
        sessionStorage.setItem('signed-in', 'yes')
        localStorage.setItem('kelvora-session', session)
      }, JSON.stringify(data.session))
    },
  }
}
