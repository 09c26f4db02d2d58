/*
 * Issues, lists and revokes access keys for assistants, and lets an existing key read records, all
 * as rows of one table. Each function is handed its client, passes it through demandTables and
 * checks its required id before any query; an error of the query ends in the shared fail helper. A
 * new key is hashed before the insert, so the row holds only the hash and a short prefix, and the
 * caller of issueMcpKey gets the full text. Revoking keeps the row and fills in revoked_at.
 */
import { hashText } from '@common/hashes'
import { demandTables, refuseWith, type Tables } from '@/data/backendClient/tableService'
import { randomToken } from '@/shared/utils/randomToken'

/** Marks the keys of AI assistants among the tokens of an account. */
const agentScope = 'agent'
const table = 'access_tokens'
/**
 * The count includes the four characters of "kvr_", so at most eight characters of the random part
 * are stored readable.
 */
const prefixLength = 12
const longestLabel = 80
const dayMs = 24 * 3600_000
/**
 * The columns that queries for a whole row answer with, in step with McpKeyRow. The token_hash is
 * left out, so it isn't sent back.
 */
const listed = 'id, label, capability, token_prefix, created_at, expires_at, revoked_at, opens_records'

export type McpCapability = 'read' | 'write'

export interface McpKeyRow {
  id: string
  label: string
  capability: McpCapability
  token_prefix: string
  created_at: string
  expires_at: string
  revoked_at: string | null
  /** Whether the person lets the assistant read their records. Older keys were made for less. */
  opens_records: boolean
}

export interface IssuedMcpKey {
  id: string
  /** The key itself: it exists only in this answer. */
  plaintext: string
  tokenPrefix: string
  label: string
  capability: McpCapability
  createdAt: string
  expiresAt: string
}

const fail = refuseWith('mcpKeyService', 'mcp key')

export async function issueMcpKey({
  client,
  userId,
  label = '',
  capability = 'read',
  ttlDays,
  opensRecords = false,
}: {
  client: Tables | null | undefined
  userId: string
  label?: string
  capability?: McpCapability
  ttlDays: number
  opensRecords?: boolean
}): Promise<IssuedMcpKey> {
  const backend = demandTables('issueMcpKey', client)
  if (!userId) throw new Error('issueMcpKey: userId is required')
  const plaintext = `kvr_${randomToken()}`
  // Input is narrowed here: a capability other than 'write' becomes 'read', and a label is trimmed
  // before it is cut to 80 characters. A ttlDays of 30 adds 30 × 86,400,000 = 2,592,000,000 ms to
  // the present time.
  const row = {
    user_id: userId,
    scope: agentScope,
    label: typeof label === 'string' ? label.trim().slice(0, longestLabel) : '',
    capability: capability === 'write' ? 'write' : 'read',
    token_hash: await hashText(plaintext),
    token_prefix: plaintext.slice(0, prefixLength),
    expires_at: new Date(Date.now() + ttlDays * dayMs).toISOString(),
    ...(opensRecords && { opens_records: true }),
  }
  const { data, error } = await backend.from(table).insert(row).select(listed).single<McpKeyRow>()
  if (error || !data) return fail('issueMcpKey', 'issue', error)
  return {
    id: data.id,
    plaintext,
    tokenPrefix: data.token_prefix,
    label: data.label ?? row.label,
    capability: data.capability ?? row.capability,
    createdAt: data.created_at,
    expiresAt: data.expires_at ?? row.expires_at,
  }
}

export async function listMcpKeys({
  client,
  userId,
}: {
  client: Tables | null | undefined
  userId: string
}): Promise<McpKeyRow[]> {
  const backend = demandTables('listMcpKeys', client)
  if (!userId) throw new Error('listMcpKeys: userId is required')
  const { data, error } = await backend
    .from(table)
    .select(listed)
    .eq('user_id', userId)
    .eq('scope', agentScope)
    .order('created_at', { ascending: false })
  if (error) return fail('listMcpKeys', 'list', error)
  return Array.isArray(data) ? data : []
}

/**
 * Tell the two apart by alreadyRevoked. In the second case the earlier time was not read, so
 * revokedAt is null.
 */
type Revocation = { id: string; revokedAt: string } | { id: string; alreadyRevoked: true; revokedAt: null }

/** Takes effect at once. */
export async function revokeMcpKey({
  client,
  id,
}: {
  client: Tables | null | undefined
  id: string
}): Promise<Revocation> {
  const backend = demandTables('revokeMcpKey', client)
  if (!id) throw new Error('revokeMcpKey: id is required')
  const { data, error } = await backend
    .from(table)
    .update({ revoked_at: new Date().toISOString() })
    .eq('id', id)
    .eq('scope', agentScope)
    .is('revoked_at', null)
    .select('id, revoked_at, updated_at')
    .single()
  // PostgREST answers PGRST116 when single() does not get exactly one row. The filter on an empty
  // revoked_at makes a second call match nothing, which also keeps the first revocation time. An
  // id without a matching row gets the same answer.
  if (error?.code === 'PGRST116') return { id, alreadyRevoked: true, revokedAt: null }
  if (error || !data) return fail('revokeMcpKey', 'revoke', error)
  return { id: data.id, revokedAt: data.revoked_at }
}

/** Lets an older key read the person's records, too. Asks for a password that was just entered. */
export async function openRecordsFor({
  client,
  id,
}: {
  client: Tables | null | undefined
  id: string
}): Promise<void> {
  const backend = demandTables('openRecordsFor', client)
  // The single() turns an update that matched no row into an error. A revoked key therefore fails
  // here, while revokeMcpKey answers normally.
  const { error } = await backend
    .from(table)
    .update({ opens_records: true })
    .eq('id', id)
    .is('revoked_at', null)
    .select('id')
    .single()
  if (error) fail('openRecordsFor', 'change', error)
}
