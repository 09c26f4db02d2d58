import { createHash } from 'node:crypto'
import { type Context, Hono } from 'hono'
import type { AssistantKey } from '../../../common/assistant'
import { countTry } from '../accounts/limiter'
import type { Backend } from '../backend'
import type { Env } from '../http/caller'
import { toRefusal } from '../http/refusal'
import { limits } from '../limits'
import { type createAssistants, keyHasEnded } from './assistants'

interface KeyRow {
  id: string
  user_id: string
  capability: 'read' | 'write'
}

async function findKey({ database }: Backend, context: Context<Env>): Promise<AssistantKey> {
  const [, secret] = /^Bearer (\S+)$/i.exec(context.req.header('authorization') ?? '') ?? []
  const hash = createHash('sha256')
    .update(secret ?? '')
    .digest('hex')
  const key =
    secret &&
    (await (
      await database()
    ).transaction(async (query) => {
      const [found] = await query<KeyRow>('select * from public.find_agent_key($1)', [hash])
      const most = limits.assistantQuestions
      if (found) await countTry(query, `agent ${found.id}`, { most, seconds: 60, code: 'RATE_LIMITED' })
      return found
    }))
  if (!key) throw keyHasEnded()
  return { id: key.id, uid: key.user_id, mayWrite: key.capability === 'write' }
}

/** The Model Context Protocol: the server says who asks, and the application answers. */
export function createAgentRoutes(
  backend: Backend,
  assistants: Pick<ReturnType<typeof createAssistants>, 'ask'>,
) {
  const routes = new Hono<Env>()
  routes.onError((error, context) => {
    const { status, code, message } = toRefusal(error)
    const body = { jsonrpc: '2.0', id: null, error: { code: -32000, message: `${code}: ${message}` } }
    return context.json(body, status as 401, status === 401 ? { 'www-authenticate': 'Bearer' } : {})
  })
  routes.post('/', async (context) => assistants.ask(await findKey(backend, context), context.req.raw))
  routes.all('/', (context) => context.body(null, 405, { allow: 'POST' }))
  return routes
}
