/** Joins type and id, which name a record among those of all kinds. */
export const entityKey = (type: string, id: string): string => `${type}::${id}`

export function nameOfEntity(key: string): [type: string, id: string] {
  const [type = '', ...rest] = key.split('::')
  return [type, rest.join('::')]
}
