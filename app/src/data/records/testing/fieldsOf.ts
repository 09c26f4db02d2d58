const sources: Record<string, string> = import.meta.glob(
  [
    '../**/*.ts',
    '../../normalizers/*.ts',
    '/src/types/*.ts',
    '../../../../../common/**/*.ts',
    '!../**/*.test.ts',
  ],
  { query: '?raw', import: 'default', eager: true },
)

/** What each interface says, with all that other files add to it. */
const interfaces = new Map<string, string>()
for (const source of Object.values(sources)) {
  // A capitalised word of a comment would pass for the name of a type.
  const code = source.replaceAll(/\/\*\*.*?\*\//gs, '')
  for (const [, , name = '', body = ''] of code.matchAll(
    /^( *)(?:export )?interface (\w+)([^{]*\{\n.*?)^\1\}/gms,
  ))
    interfaces.set(name, (interfaces.get(name) ?? '') + body)
}

const fieldsIn = (body: string): string[] =>
  [...body.matchAll(/(?:^|[{;])\s*(\w+)\??:/gm)].map(([, field = '']) => field)

/** The names of a record's own fields, without those of what stands in them. */
export const ownFieldsOf = (type: string): string[] => fieldsIn(interfaces.get(type) ?? '')

/** The names of all fields of a record, at any depth; what stands in one of `without` is left out. */
export function fieldsOf(type: string, without: readonly string[] = [], seen = new Set<string>()): string[] {
  if (seen.has(type)) return []
  seen.add(type)
  const isIncluded = (line: string) => !without.includes(/^\s*(\w+)\??:/.exec(line)?.[1] ?? '')
  const body = (interfaces.get(type) ?? '').split('\n').filter(isIncluded).join('\n')
  return [
    ...fieldsIn(body),
    ...[...body.matchAll(/\b[A-Z]\w+/g)].flatMap(([other]) => fieldsOf(other, without, seen)),
  ]
}

/** The types of all kinds of records whose fields are known here. */
export const recordTypes = Object.values(sources)
  .flatMap((source) => [...source.matchAll(/(?:recordList|singleRecord)<(\w+)>\('(\w+)'/g)])
  .map(([, type = '', key = '']) => ({ key, type }))
  .filter(({ type }) => interfaces.has(type))
