import { readFile } from 'node:fs/promises'
import type { ServerResponse } from 'node:http'
import { join } from 'node:path'

/** What whoever runs the server tells everybody for a while. */
interface ServerLine {
  en: string
  de: string
  /** When it ends (ISO 8601). */
  until: string
}

const isText = (value: unknown): value is string => typeof value === 'string' && value.trim() !== ''

async function readLine(dataDir: string): Promise<ServerLine | null> {
  const text = await readFile(join(dataDir, 'line.json'), 'utf8').catch(() => null)
  if (!text) return null
  try {
    const { en, de, until } = JSON.parse(text) as Partial<ServerLine>
    if (!isText(en) || !isText(de) || !isText(until) || Number.isNaN(Date.parse(until)))
      throw new Error('it needs "en", "de" and the time "until"')
    return Date.parse(until) > Date.now() ? { en, de, until: new Date(until).toISOString() } : null
  } catch (error) {
    console.error(`Nobody sees the line in line.json: ${(error as Error).message}`)
    return null
  }
}

/** Answers without the database, which may be why there is something to tell. Pages of the phone shell ask from elsewhere. */
export async function sendServerLine(dataDir: string, response: ServerResponse): Promise<void> {
  const line = await readLine(dataDir)
  response
    .writeHead(200, {
      'content-type': 'application/json; charset=utf-8',
      'cache-control': 'no-store',
      'access-control-allow-origin': '*',
    })
    .end(JSON.stringify({ line }))
}
