import type { Environment } from '../environment'
import { createFloodGate } from './createFloodGate'
import { type FunctionContext, refuse } from './edgeFunction'
import { truncateAddress } from './truncateAddress'

const patience = 7000
const keptAnswers = 1000
const minute = 60_000

interface Question<Answer> {
  /** The variable of the environment that names another address for this service, or "off". */
  setting: keyof Environment
  address: string
  parameters?: Record<string, string>
  init?: RequestInit
  /**
   * What an answer says, or undefined for one that says nothing: that is a failure, and kept for nobody. Some services
   * answer with an error status where they know very well.
   */
  read: (body: unknown, status: number) => Answer | undefined
  /** How long an answer is good for everybody who asks the same. */
  minutes: number
  /** Milliseconds between two questions, where the service asks for that. */
  pause?: number
}

const answers = new Map<string, { until: number; said: unknown }>()
const free = new Map<string, number>()
/** More questions in a minute come from no person. */
const isFlood = createFloodGate(60)

/** Waits for a turn at a service; false when too many others do. */
async function takeTurn(setting: keyof Environment, pause: number): Promise<boolean> {
  const now = Date.now()
  const turn = Math.max(now, free.get(setting) ?? 0)
  if (turn - now > patience) return false
  free.set(setting, turn + pause)
  await new Promise((resolve) => setTimeout(resolve, turn - now))
  return true
}

function keep(name: string, said: unknown, minutes: number) {
  answers.delete(name)
  answers.set(name, { until: Date.now() + minutes * minute, said })
  const oldest = answers.keys().next().value
  if (answers.size > keptAnswers && oldest !== undefined) answers.delete(oldest)
}

/** Asks a service of others; answers what it said, or the refusal to pass on. */
export async function askOutside<Answer>(
  { setting, address, parameters = {}, init, read: readAnswer, minutes, pause }: Question<Answer>,
  { networkAddress, setting: read }: Pick<FunctionContext, 'networkAddress' | 'setting'>,
): Promise<{ said: Answer } | Response> {
  const place = read(setting) || address
  if (place === 'off') return refuse(501, 'not_set_up', 'This service is switched off here.')
  const url = new URL(place)
  for (const [name, value] of Object.entries(parameters)) url.searchParams.set(name, value)
  const name = `${url} ${init?.body ?? ''}`
  const known = answers.get(name)
  if (known && known.until > Date.now()) return { said: known.said as Answer }
  if (isFlood(truncateAddress(networkAddress)) || (pause && !(await takeTurn(setting, pause))))
    return refuse(429, 'over_request_rate_limit', 'Too many questions at once. Try again in a minute.')
  try {
    const response = await fetch(url, {
      ...init,
      headers: { 'user-agent': `Kelvora (${read('PUBLIC_ORIGIN') || 'self-hosted'})`, ...init?.headers },
      signal: AbortSignal.timeout(patience),
    })
    const body: unknown = await response.json().catch(() => undefined)
    const said = readAnswer(body, response.status)
    if (said === undefined) throw new Error(`it answered ${response.status}, with nothing to be read`)
    keep(name, said, minutes)
    return { said }
  } catch (error) {
    console.error(`${url.host} gave no answer: ${(error as Error).message}`) // without what was asked for
    return refuse(502, 'service_unavailable', 'The service gives no answer.')
  }
}
