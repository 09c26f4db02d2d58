import type { Context } from 'hono'
import { type Body, type Env, networkAddress } from '../http/caller'
import { Refusal } from '../http/refusal'
import type { Settings } from '../settings'

const address = 'https://challenges.cloudflare.com/turnstile/v0/siteverify'
const patience = 10_000

/** Whoever signs in, signs up or forgot a password proves to be a person, where the captcha is set up. */
export async function checkCaptcha(settings: Settings, context: Context<Env>, body: Body): Promise<void> {
  if (!settings.captcha) return
  const token = body.gotrue_meta_security?.captcha_token
  const isAccepted =
    typeof token === 'string' &&
    (await fetch(address, {
      method: 'POST',
      body: new URLSearchParams({
        secret: settings.captcha.secret,
        response: token,
        remoteip: networkAddress(context, settings.trustedProxy),
      }),
      signal: AbortSignal.timeout(patience),
    })
      .then(async (response) => ((await response.json()) as { success?: boolean }).success === true)
      .catch((error: Error) => {
        console.error(`The captcha could not be checked: ${error.message}`)
        return false
      }))
  if (!isAccepted) throw new Refusal(400, 'captcha_failed', 'The captcha was not accepted.')
}
