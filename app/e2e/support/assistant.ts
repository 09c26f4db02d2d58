/*
 * Lets a test act as an AI assistant: `makeKey` stores a write key for an account and returns it,
 * and `ask` sends such a key with a single tool call.
 */
import { createHash, randomUUID } from 'node:crypto'
import { type createAccount, password } from './account'

/** Calls a tool as an AI assistant does, and answers what it says. */
export async function ask(origin: string, key: string, name: string, args: object) {
  const response = await fetch(`${origin}/mcp`, {
    method: 'POST',
    headers: {
      authorization: `Bearer ${key}`,
      accept: 'application/json, text/event-stream',
      'content-type': 'application/json',
    },
    body: JSON.stringify({ jsonrpc: '2.0', id: 1, method: 'tools/call', params: { name, arguments: args } }),
  })
  // The answer may be an event stream, so all up to `data: ` before the first brace is cut off;
  // plain JSON begins with a brace and stays whole.
  const { result, error } = JSON.parse((await response.text()).replace(/^[^{]*data: /, ''))
  return result?.structuredContent ?? error?.message ?? result.content[0].text
}

/** A key that somebody else has made for their assistant. */
export async function makeKey({
  device,
  email,
}: Pick<Awaited<ReturnType<typeof createAccount>>, 'device' | 'email'>) {
  const { data } = await device.auth.signInWithPassword({ email, password })
  const key = `kvr_${randomUUID()}`
  // The row holds only the hash and the first 12 characters, `kvr_` and eight more, so the
  // returned key can't be read back from it. It expires after an hour.
  const row = {
    user_id: data.user?.id,
    scope: 'agent',
    label: 'Claude',
    capability: 'write',
    token_hash: createHash('sha256').update(key).digest('hex'),
    token_prefix: key.slice(0, 12),
    expires_at: new Date(Date.now() + 3_600_000).toISOString(),
    opens_records: true,
  }
  await device.from('access_tokens').insert(row).throwOnError()
  return key
}
