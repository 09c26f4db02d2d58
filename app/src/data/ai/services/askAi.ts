/*
 * Puts one question to one AI provider and boils the outcome down to a parsed object or a failure
 * code. `createAskAi` reads settings and uid anew for each question, takes the switch, the sign-in
 * and the unlocked key as gates in that order, and leaves the way to the provider to `send`.
 * `testAiKey` goes to `send` directly with the key it is handed.
 */
import type { AiProviderId, AiSettings } from '@/data/records/preference-sections/ai'
import { type AiFailure, readJsonAnswer } from '../answers'
import { type AiQuestion, aiProviders, modelOf } from '../providers'
import { getUnlockedKey } from './aiCredentialStore'
import { type AiAnswer, generateViaAiProxy, generateViaDirectFetch } from './transports'

type Question = AiQuestion & { signal?: AbortSignal | undefined }

function send(provider: AiProviderId, model: string, apiKey: string, question: Question): Promise<AiAnswer> {
  const { requestOf, headersOf } = aiProviders[provider]
  const { url, body } = requestOf(question, model)
  const { signal } = question
  // Whether `headersOf` exists decides the way: with it the browser asks `url` itself, without it
  // the proxy gets the body alone and `url` goes unused.
  return headersOf
    ? generateViaDirectFetch(provider, { url, headers: headersOf(apiKey), body, signal })
    : generateViaAiProxy(provider, { payload: body, signal }, apiKey)
}

/** Tries a key before it is kept. Answers why it is of no use, or null. */
export async function testAiKey(
  provider: AiProviderId,
  model: string,
  apiKey: string,
): Promise<AiFailure | null> {
  const question = { system: 'Answer with JSON.', text: 'Answer {"ok": true}', maxTokens: 32 }
  const answer = await send(provider, model, apiKey, question)
  return answer.ok ? null : answer.code
}

export type AskAi = (question: Question) => Promise<{ obj: object } | { code: AiFailure }>

interface AiPorts {
  getSettings: () => AiSettings | undefined
  getUid: () => string | null
}

/** Asks the AI that the person has chosen, if they have switched one on. No request leaves otherwise. */
export const createAskAi =
  ({ getSettings, getUid }: AiPorts): AskAi =>
  async (question) => {
    const settings = getSettings()
    const uid = getUid()
    if (!settings?.isEnabled) return { code: 'off' }
    if (!uid) return { code: 'notSignedIn' }
    const { provider } = settings
    // Unlocked keys are held in memory for one uid, so a reload or a change of user leads to
    // 'locked'.
    const apiKey = getUnlockedKey(provider, uid)
    if (!apiKey) return { code: 'locked' }
    const answer = await send(provider, modelOf(settings, provider), apiKey, question)
    if (!answer.ok) return { code: answer.code }
    const obj = readJsonAnswer(answer.text)
    return obj ? { obj } : { code: 'badResponse' }
  }
