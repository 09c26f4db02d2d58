import type { Context } from 'hono'
import { isPerson } from '../functions/isPerson'
import { type Body, type Env, networkAddress } from '../http/caller'
import { Refusal } from '../http/refusal'
import type { Settings } from '../settings'

/** Whoever signs in, signs up or forgot a password proves to be a person, where the captcha is set up. */
export async function checkCaptcha(settings: Settings, context: Context<Env>, body: Body): Promise<void> {
  if (!settings.captcha) return
  const token = body.gotrue_meta_security?.captcha_token
  if (!(await isPerson(settings.captcha.secret, token, networkAddress(context, settings.trustedProxy))))
    throw new Refusal(400, 'captcha_failed', 'The captcha was not accepted.')
}
