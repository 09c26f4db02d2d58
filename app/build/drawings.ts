import { createHash } from 'node:crypto'
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { FontTable } from 'mermaid'

const cache = fileURLToPath(new URL('../../node_modules/.cache/drawings/', import.meta.url))
/** How wide letters are in the font of the application: `npx mermaid font-table` makes this file of it. */
const font = readFileSync(new URL('drawingFont.json', import.meta.url), 'utf8')
const config = {
  theme: 'base',
  fontSize: 14,
  themeVariables: { fontSize: '14px' },
  sequence: { mirrorActors: false, width: 120, height: 44, actorMargin: 60 },
} as const

/** As wide as it was drawn: the viewer scrolls what is wider than a phone. What only editors need goes. */
async function draw(text: string, id: string): Promise<string> {
  const { default: mermaid } = await import('mermaid')
  const fontTable = JSON.parse(font) as FontTable
  mermaid.initialize({ ...config, fontFamily: fontTable.family, fontTables: [fontTable] })
  const { svg, width } = await mermaid.render(id, text)
  return svg
    .replace('width="100%"', `width="${Math.ceil(width)}"`)
    .replace(/max-width:[^;"]*;?/, '')
    .replace(/ data-[\w-]+="[^"]*"/g, '')
}

/** Each drawing is made once: a build takes those of unchanged texts from the one before. */
async function drawOnce(text: string): Promise<string> {
  const id = `drawing-${createHash('sha256')
    .update(JSON.stringify([text, font, config]))
    .digest('hex')
    .slice(0, 16)}`
  const file = join(cache, `${id}.svg`)
  try {
    return readFileSync(file, 'utf8')
  } catch {
    const svg = await draw(text, id)
    mkdirSync(cache, { recursive: true })
    writeFileSync(file, svg)
    return svg
  }
}

/** Puts a picture in place of each `mermaid` block. Only these become blocks that the viewer shows as pictures. */
export async function withDrawings(path: string, document: string): Promise<string> {
  const parts = document.replace(/^```drawing\b/gm, '```text').split(/^```mermaid\r?\n([\s\S]*?)^```$/m)
  for (let index = 1; index < parts.length; index += 2) {
    try {
      parts[index] = `\`\`\`drawing\n${await drawOnce(parts[index] ?? '')}\n\`\`\``
    } catch (error) {
      throw new Error(`A drawing of docs/${path} is wrong: ${(error as Error).message}`, { cause: error })
    }
  }
  return parts.join('')
}
