import { hashWebhookToken, webhookPrefixLength, webhookScope } from '@common/webhookToken'
import { demandFilled, demandTables, refuseWith, type Tables } from '@/data/backendClient/tableService'
import { nowIso } from '@/shared/utils/plain'
import { randomToken } from '@/shared/utils/randomToken'

const table = 'user_api_keys'
const longestLabel = 100
const patienceMs = 10_000
const listed = 'id, scope, label, token_prefix, created_at, revoked_at, updated_at'
const fail = refuseWith('webhookTokenService', 'webhook token')

type Client = Tables | null | undefined

export interface WebhookToken {
  id: string
  scope: string
  label: string
  token_prefix: string
  created_at: string
  revoked_at: string | null
  updated_at: string
}

export interface IssuedWebhookToken {
  id: string
  /** The key itself: it exists only in this answer. */
  plaintext: string
  tokenPrefix: string
  label: string
  createdAt: string
}

/** A token of 32 random bytes. */
export const generateWebhookToken = randomToken

interface Issue {
  backendClient: Client
  userId: string
  label?: string
}

export async function issueWebhookToken({
  backendClient,
  userId,
  label = '',
}: Issue): Promise<IssuedWebhookToken> {
  const client = demandTables('issueWebhookToken', backendClient)
  demandFilled('issueWebhookToken', { userId })
  const plaintext = generateWebhookToken()
  const row = {
    user_id: userId,
    scope: webhookScope,
    label: typeof label === 'string' ? label.trim().slice(0, longestLabel) : '',
    token_hash: await hashWebhookToken(plaintext),
    token_prefix: plaintext.slice(0, webhookPrefixLength),
  }
  const { data, error } = await client.from(table).insert(row).select(listed).single<WebhookToken>()
  if (error || !data) return fail('issueWebhookToken', 'issue', error, 'no data returned')
  const { id, token_prefix: tokenPrefix, created_at: createdAt } = data
  return { id, plaintext, tokenPrefix, label: data.label ?? row.label, createdAt }
}

export async function listWebhookTokens({
  backendClient,
  userId,
}: Omit<Issue, 'label'>): Promise<WebhookToken[]> {
  const client = demandTables('listWebhookTokens', backendClient)
  demandFilled('listWebhookTokens', { userId })
  const { data, error } = await client
    .from(table)
    .select(listed)
    .eq('user_id', userId)
    .order('created_at', { ascending: false })
  if (error) return fail('listWebhookTokens', 'list', error)
  return Array.isArray(data) ? data : []
}

type Revocation = { id: string; revokedAt: string } | { id: string; alreadyRevoked: true; revokedAt: null }

/** Ends a token at once, and for good. */
export async function revokeWebhookToken({
  backendClient,
  id,
}: {
  backendClient: Client
  id: string
}): Promise<Revocation> {
  const client = demandTables('revokeWebhookToken', backendClient)
  demandFilled('revokeWebhookToken', { id })
  const { data, error } = await client
    .from(table)
    .update({ revoked_at: nowIso() })
    .eq('id', id)
    .is('revoked_at', null)
    .select('id,revoked_at,updated_at')
    .single()
  if (error?.code === 'PGRST116') return { id, alreadyRevoked: true, revokedAt: null }
  if (error || !data) return fail('revokeWebhookToken', 'revoke', error)
  return { id: data.id, revokedAt: data.revoked_at }
}

export type ConnectionTest =
  | { ok: true; status: number }
  | { ok: false; reason: 'rejected'; status: number }
  | { ok: false; reason: 'bad_args' | 'timeout' | 'network' }

interface TestedConnection {
  webhookUrl: string
  token: string
  timeoutMs?: number
  occurredAt?: string
}

/** Sends what the notifier script sends, without a card. */
export async function testWebhookConnection({
  webhookUrl,
  token,
  timeoutMs = patienceMs,
  occurredAt = nowIso(),
}: TestedConnection): Promise<ConnectionTest> {
  if (!webhookUrl || !token) return { ok: false, reason: 'bad_args' }
  const abort = new AbortController()
  const timer = setTimeout(() => abort.abort(), timeoutMs)
  const event = { type: 'test_connection', session_label: 'connection-test', occurred_at: occurredAt }
  try {
    const { ok, status } = await fetch(webhookUrl, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` },
      body: JSON.stringify({ events: [event] }),
      signal: abort.signal,
    })
    return ok ? { ok, status } : { ok: false, status, reason: 'rejected' }
  } catch {
    return { ok: false, reason: abort.signal.aborted ? 'timeout' : 'network' }
  } finally {
    clearTimeout(timer)
  }
}
