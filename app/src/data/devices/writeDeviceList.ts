// The build runs this: it imports nothing but types and files of its kind.
import type { DeviceCatalog, OpenRecord } from '@/types'
import { formatCategoryName } from './deviceCategories.ts'

const isMap = (value: unknown): value is OpenRecord =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

const inOneLine = (value: unknown) => (typeof value === 'string' ? value : JSON.stringify(value))

/** An attribute as the catalogue has it, with all below it. */
function linesOf(key: string, value: unknown, indent = ''): string[] {
  const line = `${indent}- **${key}**:`
  const deeper = `${indent}  `
  if (isMap(value))
    return [line, ...Object.entries(value).flatMap(([name, part]) => linesOf(name, part, deeper))]
  if (!Array.isArray(value)) return [`${line} ${value}`]
  return value.length ? [line, ...value.map((part) => `${deeper}- ${inOneLine(part)}`)] : [`${line} None`]
}

/** Some categories have their devices in groups, and some groups in further ones. */
function sectionsOf(table: OpenRecord, title: string): string[] {
  const entries = Object.entries(table).filter((entry): entry is [string, OpenRecord] => isMap(entry[1]))
  const devices = entries.filter(([, { id }]) => typeof id === 'string')
  const groups = entries.filter(([, { id }]) => typeof id !== 'string')
  const texts = devices.map(([name, { id, factoryId, name: _, ...attributes }]) =>
    [`### ${name}`, '', ...Object.entries(attributes).flatMap((entry) => linesOf(...entry)), ''].join('\n'),
  )
  return [
    ...(texts.length ? [`## ${title.toUpperCase()}\n`, ...texts] : []),
    ...groups.flatMap(([name, group]) => sectionsOf(group, `${title}: ${formatCategoryName(name)}`)),
  ]
}

/** Every device of the catalogue, with all that is known of it, as a document. */
export const writeDeviceList = (catalog: DeviceCatalog): string =>
  [
    '# Kelvora - Master Stock Device Library\n',
    'Every device that comes with Kelvora, with all that the catalogue knows of it.\n',
    ...Object.entries(catalog).flatMap(([category, table]) =>
      isMap(table) ? sectionsOf(table, formatCategoryName(category)) : [],
    ),
  ].join('\n')
