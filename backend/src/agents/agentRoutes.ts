import { createHash } from 'node:crypto'
import { type Context, Hono } from 'hono'
import { countTry } from '../accounts/limiter'
import type { Backend } from '../backend'
import type { Claims, Query } from '../database/database'
import type { Env } from '../http/caller'
import { Refusal, toRefusal } from '../http/refusal'
import { importDocument } from './importDocument'

// The Model Context Protocol over plain HTTP: each request gets its answer as JSON, and nothing is kept between them.

const protocols = ['2025-06-18', '2025-03-26', '2024-11-05']

export interface Tool {
  description: string
  /** Keys that only read neither see it nor may call it. */
  writes?: boolean
  inputSchema?: object
  run(query: Query, input: unknown): Promise<unknown>
}

const tools = new Map<string, Tool>([
  [
    'get_account_status',
    {
      description: 'Tells whether the Kelvora account is connected, and what this key may do.',
      run: async (query) => (await query('select public.get_account_status() as status'))[0]?.status,
    },
  ],
  ['import_document', importDocument],
])

interface AgentKey {
  id: string
  user_id: string
  capability: 'read' | 'write'
}

async function findKey({ database }: Backend, context: Context<Env>): Promise<AgentKey> {
  const [, secret] = /^Bearer (\S+)$/i.exec(context.req.header('authorization') ?? '') ?? []
  const hash = createHash('sha256')
    .update(secret ?? '')
    .digest('hex')
  const key =
    secret &&
    (await (
      await database()
    ).transaction(async (query) => {
      const [found] = await query<AgentKey>('select * from public.find_agent_key($1)', [hash])
      if (found) await countTry(query, `agent ${found.id}`, { most: 60, seconds: 60, code: 'RATE_LIMITED' })
      return found
    }))
  if (!key) {
    throw new Refusal(
      401,
      'UNAUTHENTICATED',
      'This key is wrong, has expired or was revoked. Make a new one.',
    )
  }
  return key
}

/** What a tool answers, or why it does not: the assistant reads both. */
async function runTool({ database }: Backend, key: AgentKey, tool: Tool, input: unknown) {
  const claims: Claims = { role: 'authenticated', sub: key.user_id, agent_key: key.id }
  const toContent = (text: string) => [{ type: 'text', text }]
  try {
    const answer = await (await database()).asUser(claims, async (query) => {
      if (key.capability !== 'write') await query('set transaction read only')
      return tool.run(query, input)
    })
    return { content: toContent(JSON.stringify(answer, null, 2)), structuredContent: answer }
  } catch (error) {
    const isWrite = (error as { code?: string }).code === '25006'
    const { code, message } = isWrite
      ? { code: 'FORBIDDEN_READONLY', message: 'This key only reads. Make one that may write.' }
      : toRefusal(error as Error)
    return { content: toContent(`${code}: ${message}`), isError: true }
  }
}

export function createAgentRoutes(backend: Backend) {
  const routes = new Hono<Env>()
  routes.onError((error, context) => {
    const { status, code, message } = toRefusal(error)
    const body = { jsonrpc: '2.0', id: null, error: { code: -32000, message: `${code}: ${message}` } }
    return context.json(body, status as 401, status === 401 ? { 'www-authenticate': 'Bearer' } : {})
  })
  routes.post('/', async (context) => {
    const key = await findKey(backend, context)
    const { id, method, params } = (await context.req.json()) ?? {}
    if (id === undefined) return context.body(null, 202) // a notification
    const answer = (result: object) => context.json({ jsonrpc: '2.0', id, result })
    const fail = (code: number, message: string) =>
      context.json({ jsonrpc: '2.0', id, error: { code, message } })

    if (method === 'initialize') {
      return answer({
        protocolVersion: protocols.find((known) => known === params?.protocolVersion) ?? protocols[0],
        capabilities: { tools: {} },
        serverInfo: { name: 'kelvora', title: 'Kelvora', version: '1' },
      })
    }
    if (method === 'ping') return answer({})
    if (method === 'tools/list') {
      return answer({
        tools: [...tools]
          .filter(([, { writes }]) => !writes || key.capability === 'write')
          .map(([name, { description, writes, inputSchema }]) => ({
            name,
            description,
            inputSchema: inputSchema ?? { type: 'object', properties: {} },
            annotations: { readOnlyHint: !writes },
          })),
      })
    }
    if (method !== 'tools/call') return fail(-32601, 'This method is not offered.')
    const tool = tools.get(params?.name)
    return tool
      ? answer(await runTool(backend, key, tool, params?.arguments))
      : fail(-32602, 'There is no such tool.')
  })
  routes.all('/', (context) => context.body(null, 405, { allow: 'POST' }))
  return routes
}
