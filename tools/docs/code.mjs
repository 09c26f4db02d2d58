// What the TypeScript files declare, and what the comments above say of it.
import { dirname, join } from 'node:path'
import { parseSync } from 'vite'
import { Problem } from './documents.mjs'
import { filesBelow, isFile, isFolder, readText } from './files.mjs'

/** Within a cell of a table. */
export const inCell = (text) => text.replaceAll('\n', ' ').replaceAll('|', '\\|')
/** Words of a comment: a tag in them would be one on the page. */
export const words = (text) => inCell(text).replace(/<(?=[\w/!])(?![^`]*`(?:[^`]*`[^`]*`)*[^`]*$)/g, '\\<')

export const table = (columns, rows) =>
  [columns, columns.map(() => '---'), ...rows].map((cells) => `| ${cells.join(' | ')} |`).join('\n')

/** The first sentence, without its full stop. */
export function firstSentence(text) {
  const [sentence = ''] =
    /^.*?[.](?=\s+["“`(]?[A-Z`"@]|\s*$)|^.*$/s.exec(text.replace(/\s+/g, ' ').trim()) ?? []
  return sentence.replace(/[.:]$/, '')
}

const plainComment = (value) =>
  value
    .split('\n')
    .map((line) => line.replace(/^\s*\*+ ?|^\s+/, ''))
    .join('\n')
    .trim()

function parametersOf(declaration, code) {
  const { params } = declaration.init ?? declaration
  if (!params) return null
  const name = (node) => {
    if (node.type === 'AssignmentPattern') return `${name(node.left)}?`
    if (node.type === 'RestElement') return `...${name(node.argument)}`
    if (node.type === 'Identifier') return node.name + (node.optional ? '?' : '')
    if (node.type === 'ObjectPattern')
      return `{ ${node.properties.map(({ key, argument }) => key?.name ?? key?.value ?? `...${argument.name}`).join(', ')} }`
    return code.slice(node.start, node.end).replace(/\s+/g, ' ')
  }
  return params.filter(({ type }) => type !== 'TSThisParameter').map(name)
}

const files = new Map()
/** Declarations of a file by name: each with its comment, parameters, syntax and place. */
export function readCode(path) {
  if (files.has(path)) return files.get(path)
  const code = readText(path)
  const { program, comments, errors } = parseSync(path, code)
  if (errors.length) throw new Problem(`${path} can't be read: ${errors[0].message}`)
  const above = (start) => {
    const close = comments.findLast(({ end }) => end <= start)
    return close && !code.slice(close.end, start).trim() ? close : null
  }
  const declared = new Map()
  const reexports = []
  let before = {}
  for (const statement of program.body) {
    const isExported = statement.type.startsWith('Export')
    const declaration = isExported ? statement.declaration : statement
    if (isExported && statement.source) reexports.push(statement)
    if (!declaration) continue
    const parts = declaration.type === 'VariableDeclaration' ? declaration.declarations : [declaration]
    const own = above(statement.start)
    // "useContact" right below "findContact" has its comment too.
    const stem = /^(?:get|find|list|use)?(\w+)/.exec(parts[0]?.id?.name)?.[1]
    const isPair = stem === before.stem && code.slice(before.end, statement.start) === '\n'
    const comment = own ? plainComment(own.value) : isPair ? before.comment : ''
    before = { stem, end: statement.end, comment }
    for (const part of parts) {
      const name = part.id?.name
      if (!name || declared.has(name)) continue
      const isType = /^TS(Interface|TypeAlias)/.test(part.type)
      declared.set(name, {
        name,
        path,
        isExported,
        isType,
        node: part,
        comment,
        parameters: isType ? null : parametersOf(part, code),
        text: code.slice(own?.type === 'Block' ? own.start : statement.start, statement.end),
      })
    }
  }
  const result = { path, code, program, comments, declared, reexports, above }
  files.set(path, result)
  return result
}

/** The file that an import means. */
function fileOf(from, target) {
  const path = target.startsWith('@/')
    ? `app/src/${target.slice(2)}`
    : target.replace(/^@common\//, 'common/') !== target
      ? target.replace('@', '')
      : join(dirname(from), target).replaceAll('\\', '/')
  return ['', '.ts', '.tsx', '/index.ts', '/index.tsx'].map((end) => path + end).find(isFile)
}

/** What a file offers, also from others behind it. */
export function exportsOf(path) {
  const { declared, reexports } = readCode(path)
  const own = [...declared.values()].filter(({ isExported }) => isExported)
  const others = reexports.flatMap(({ type, source, specifiers }) => {
    const file = fileOf(path, source.value)
    if (!file) return []
    const offered = exportsOf(file)
    if (type === 'ExportAllDeclaration') return offered
    return specifiers.flatMap(({ local, exported }) => {
      const found = offered.find(({ name }) => name === local.name) ?? readCode(file).declared.get(local.name)
      return found ? [{ ...found, name: exported.name }] : []
    })
  })
  return [...own, ...others]
}

const isCode = /(?<!\.test|\.worker|\.d)\.tsx?$/

/** What a folder offers by its front door, or by all its files where it has none. Also of a single file. */
export function offersOf(place) {
  const path = [place, `app/src/${place}`, `${place}.ts`, `app/src/${place}.ts`].find(
    (path) => isFile(path) || isFolder(path),
  )
  if (!path) throw new Problem(`there is no ${place}`)
  if (isFile(path)) return exportsOf(path)
  const door = `${path}/index.ts`
  return isFile(door) ? exportsOf(door) : filesBelow(path, isCode).flatMap(exportsOf)
}

export const byName = (a, b) => a.name.localeCompare(b.name, 'en') || a.path.localeCompare(b.path, 'en')

export const signature = ({ name, parameters }) =>
  `\`${name}${parameters ? `(${parameters.join(', ')})` : ''}\``

/** A literal of the code as a value; functions and whatever has to be computed are `true`. */
export function literalOf(node) {
  if (!node) return undefined
  if (node.type === 'Literal') return node.value
  if (node.type === 'BinaryExpression' && node.operator === '*')
    return literalOf(node.left) * literalOf(node.right)
  if (node.type === 'ArrayExpression') return node.elements.map(literalOf)
  if (node.type === 'TSAsExpression' || node.type === 'TSSatisfiesExpression')
    return literalOf(node.expression)
  if (node.type === 'ObjectExpression') {
    return Object.fromEntries(
      node.properties.flatMap(({ key, value }) => (key ? [[key.name ?? key.value, literalOf(value)]] : [])),
    )
  }
  return true
}
