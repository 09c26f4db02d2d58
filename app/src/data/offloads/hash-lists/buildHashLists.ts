export interface MhlFile {
  /** Names from the root of the list down, joined by "/". */
  path: string
  sizeBytes: number
  modificationDate?: string
  /** 16 digits, the most significant first. */
  xxhash64be: string
  sha256: string
  hashDate?: string
}

export interface MhlCreator {
  toolName?: string
  toolVersion?: string
  username: string
  hostname: string
  startDate: string
  finishDate: string
}

const escapes: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&apos;',
}

/** Of control characters XML knows three; in attributes they would become blanks unless they are written as numbers. */
const escapeXml = (value: string | number) =>
  String(value)
    .replace(/[&<>"']/g, (sign) => escapes[sign] ?? sign)
    .replace(/[\t\n\r]/g, (sign) => `&#${sign.charCodeAt(0)};`)

const element = (indent: number, name: string, value: string | number, attributes: Attributes = {}) =>
  `${' '.repeat(indent)}<${name}${written(attributes)}>${escapeXml(value)}</${name}>`

type Attributes = Record<string, string | number | undefined>
const written = (attributes: Attributes) =>
  Object.entries(attributes)
    .flatMap(([name, value]) => (value === undefined ? [] : ` ${name}="${escapeXml(value)}"`))
    .join('')

/** Joins lines to one text each: for 20,000 files ten would be too many. */
const lines = (...texts: string[]) => texts.join('\n')

const header = '<?xml version="1.0" encoding="UTF-8"?>'
const tool = ({ toolName = 'Kelvora Copy', toolVersion = '1.0' }: MhlCreator) => ({
  name: toolName,
  version: toolVersion,
})

/** The classic list, which stands beside a card's folder. */
export function buildMhlV11(files: readonly MhlFile[], creator: MhlCreator): string {
  const { name, version } = tool(creator)
  return [
    header,
    '<hashlist version="1.1">',
    '  <creatorinfo>',
    element(4, 'name', name),
    element(4, 'username', creator.username),
    element(4, 'hostname', creator.hostname),
    element(4, 'tool', `${name} ${version}`),
    element(4, 'startdate', creator.startDate),
    element(4, 'finishdate', creator.finishDate),
    '  </creatorinfo>',
    ...files.map((file) =>
      lines(
        '  <hash>',
        element(4, 'file', file.path),
        element(4, 'size', file.sizeBytes),
        ...(file.modificationDate ? [element(4, 'lastmodificationdate', file.modificationDate)] : []),
        element(4, 'xxhash64be', file.xxhash64be),
        element(4, 'sha256', file.sha256),
        element(4, 'hashdate', file.hashDate ?? creator.finishDate),
        '  </hash>',
      ),
    ),
    '</hashlist>',
  ].join('\n')
}

/** Writes the newer kind of list, one generation of a history inside the folder. */
export function buildAscMhlV2(files: readonly MhlFile[], creator: MhlCreator): string {
  return [
    header,
    '<hashlist xmlns="urn:ASC:MHL:v2.0" version="2.0">',
    '  <creatorinfo>',
    element(4, 'creationdate', creator.finishDate),
    element(4, 'hostname', creator.hostname),
    element(4, 'username', creator.username),
    `    <tool${written(tool(creator))}/>`,
    '  </creatorinfo>',
    '  <hashes>',
    ...files.map((file) => {
      const hashed = { action: 'original', hashdate: file.hashDate ?? creator.finishDate }
      return lines(
        '    <hash>',
        element(6, 'path', file.path, {
          size: file.sizeBytes,
          lastmodificationdate: file.modificationDate || undefined,
        }),
        element(6, 'xxh64', file.xxhash64be, hashed),
        element(6, 'sha256', file.sha256, hashed),
        '    </hash>',
      )
    }),
    '  </hashes>',
    '</hashlist>',
  ].join('\n')
}
