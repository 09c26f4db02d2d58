import type { Environment } from '../environment'
import { createFloodGate } from './createFloodGate'
import { type FunctionContext, refuse } from './edgeFunction'
import { truncateAddress } from './truncateAddress'

const patience = 7000
const keptAnswers = 1000
const minute = 60_000

interface Question {
  /** The variable of the environment that names another address for this service, or "off". */
  setting: keyof Environment
  address: string
  parameters?: Record<string, string>
  init?: RequestInit
  /** How long an answer is good for everybody who asks the same. */
  minutes: number
  /** Milliseconds between two questions, where the service asks for that. */
  pause?: number
}

const answers = new Map<string, { until: number; body: unknown }>()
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

function keep(name: string, body: unknown, minutes: number) {
  answers.delete(name)
  answers.set(name, { until: Date.now() + minutes * minute, body })
  const oldest = answers.keys().next().value
  if (answers.size > keptAnswers && oldest !== undefined) answers.delete(oldest)
}

/** Asks a service of others; answers its JSON, or the refusal to pass on. */
export async function askOutside(
  { setting, address, parameters = {}, init, minutes, pause }: Question,
  { networkAddress, setting: read }: Pick<FunctionContext, 'networkAddress' | 'setting'>,
): Promise<{ body: unknown } | Response> {
  const place = read(setting) || address
  if (place === 'off') return refuse(501, 'not_set_up', 'This service is switched off here.')
  const url = new URL(place)
  for (const [name, value] of Object.entries(parameters)) url.searchParams.set(name, value)
  const name = `${url} ${init?.body ?? ''}`
  const known = answers.get(name)
  if (known && known.until > Date.now()) return known
  if (isFlood(truncateAddress(networkAddress)) || (pause && !(await takeTurn(setting, pause))))
    return refuse(429, 'over_request_rate_limit', 'Too many questions at once. Try again in a minute.')
  try {
    const response = await fetch(url, {
      ...init,
      headers: { 'user-agent': `Kelvora (${read('PUBLIC_ORIGIN') || 'self-hosted'})`, ...init?.headers },
      signal: AbortSignal.timeout(patience),
    })
    if (!response.ok) throw new Error(`it answered ${response.status}`)
    const body: unknown = await response.json()
    keep(name, body, minutes)
    return { body }
  } catch (error) {
    console.error(`${url.host} gave no answer: ${(error as Error).message}`) // without what was asked for
    return refuse(502, 'service_unavailable', 'The service gives no answer.')
  }
}
