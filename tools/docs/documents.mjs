// The documents of the project: which there are, and what each line of one is.
import { dirname, join, relative } from 'node:path'
import GithubSlugger from 'github-slugger'
import { filesBelow, isFile, readJson, readText } from './files.mjs'

/** Says what is wrong with a document, in words for whoever wrote it. */
export class Problem extends Error {}

const startOfBlock = /^<!-- made: ([\w-]+)(?: (?!\(migrations )(.*?))?(?: \(migrations (\w+)\))? -->$/
const endOfBlock = '<!-- end -->'

/**
 * Each line is "text", "code", "mark" (of a made block) or "matter" (at the top); `isMade` where the tool wrote it.
 * A mark without its other half is told in `broken`.
 */
export function parseDocument(path, text) {
  const lines = text
    .split('\n')
    .map((text, index) => ({ text, number: index + 1, is: 'text', isMade: false }))
  const blocks = []
  const broken = []
  const matter = lines[0]?.text === '---' ? lines.findIndex(({ text }, index) => index && text === '---') : -1
  let fence = null
  let block = null
  for (const line of lines) {
    if (line.number <= matter + 1) {
      line.is = 'matter'
      continue
    }
    const [, ticks, language] = /^\s*(`{3,}|~{3,})\s*([\w-]*)/.exec(line.text) ?? []
    line.isMade = Boolean(block)
    if (fence) {
      Object.assign(line, { is: 'code', language: fence.language })
      if (ticks?.startsWith(fence.ticks) && !language) fence = null
      continue
    }
    if (ticks) {
      fence = { ticks, language }
      Object.assign(line, { is: 'code', language })
      continue
    }
    const [, name, words = '', digest] = startOfBlock.exec(line.text) ?? []
    if (!name && line.text !== endOfBlock) {
      if (/^\s*<!--\s*(made\b|end\s*--)/.test(line.text)) {
        broken.push({
          line: line.number,
          text: 'write <!-- made: NAME --> and <!-- end -->, each alone in its line',
        })
      }
      continue
    }
    Object.assign(line, { is: 'mark', isMade: false })
    if (name) {
      if (block) broken.push({ line: block.line, text: `"${block.name}" has no <!-- end -->` })
      block = { name, words: words.split(' ').filter(Boolean), digest, line: line.number }
    } else if (block) {
      block.end = line.number
      block.content = lines
        .slice(block.line, line.number - 1)
        .map(({ text }) => text)
        .join('\n')
      blocks.push(block)
      block = null
    } else broken.push({ line: line.number, text: 'this <!-- end --> has no <!-- made: … -->' })
  }
  if (block) broken.push({ line: block.line, text: `"${block.name}" has no <!-- end -->` })
  if (fence) broken.push({ line: lines.length, text: 'a block of code has no end' })
  return { path, text, lines, blocks, broken }
}

export const documentPaths = [
  ...filesBelow('docs', /\.md$/),
  ...['app', 'backend', 'common'].flatMap((folder) => filesBelow(folder, /\.md$/)),
  ...['README.md', 'AGENTS.md', 'CONTRIBUTING.md', 'CHANGELOG.md'].filter(isFile),
].sort()

const parsed = new Map()
export function readDocument(path) {
  const text = readText(path)
  if (parsed.get(path)?.text !== text) parsed.set(path, parseDocument(path, text))
  return parsed.get(path)
}
const plainHeading = (text) =>
  text
    .replace(/\[([^\]]*)\]\([^)]*\)/g, '$1')
    .replace(/(\*\*|__|`|\*)(.+?)\1/g, '$2')
    .replace(/\\(.)/g, '$1')

/** With the ids that they have on the page. */
export function headingsOf({ lines }) {
  const ids = new GithubSlugger()
  return lines.flatMap(({ is, text, number }) => {
    const [, marks, words] = (is === 'text' && /^(#{1,6}) +(.+?)(?: +#+)?$/.exec(text)) || []
    return marks
      ? [{ level: marks.length, title: words, id: ids.slug(plainHeading(words)), line: number }]
      : []
  })
}

/** What stands in `code` within running text, with its line. What the tool wrote is true anyway. */
export const codeIn = ({ lines }) =>
  lines
    .filter(({ is, isMade }) => is === 'text' && !isMade)
    .flatMap(({ text, number }) =>
      [...text.matchAll(/(`+)(.+?)\1(?!`)/g)].map(([, , code]) => ({ code: code.trim(), line: number })),
    )

const ahead = isFile('docs/planned.txt')
  ? readText('docs/planned.txt')
      .split('\n')
      .filter((line) => line && !line.startsWith('#'))
  : []
/** The build writes this one, from the device catalogue. */
const deviceList = 'features/device-library/master-stock-device-library.md'

/** Whether a link within `docs` means what somebody still writes, or the build does. */
export const isAhead = (path) =>
  path === `docs/${deviceList}` ||
  ahead.some((entry) => {
    const target = `docs/${entry}`
    const folder = target.endsWith('/*') && target.slice(0, -1)
    return folder ? `${path}/`.startsWith(folder) : target === path || target.startsWith(`${path}/`)
  })
/** What `docs/planned.txt` lists and is still missing. A folder stands once it says what its feature has to do. */
export const stillAhead = () =>
  ahead.filter((entry) => entry !== deviceList && !isFile(`docs/${entry.replace('*', 'requirements.md')}`))

export const pathFrom = (document, target) => {
  const path = relative(dirname(document), target).replaceAll('\\', '/')
  return path.startsWith('.') ? path : `./${path}`
}
export const pathTo = (document, link) =>
  join(dirname(document), decodeURI(link)).replaceAll('\\', '/').replace(/\/$/, '')

/** Date and version of the library, which documents repeat in one of two forms. */
export const stamps = () => {
  const { lastUpdated, version } = readJson('docs/package.json')
  return { lastUpdated, version }
}
