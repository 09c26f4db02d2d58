export interface Dictionary {
  [key: string]: string | Dictionary
}

export type Variables = Record<string, string | number | null | undefined>

/** Takes modules named "./de/<namespace>.json" and answers their texts by dotted keys. */
export function textsByKey(modules: Record<string, Dictionary>): Record<string, string> {
  const texts: Record<string, string> = {}
  const add = (node: string | Dictionary, key: string) => {
    if (typeof node === 'string') texts[key] = node
    else {
      for (const [name, child] of Object.entries(node)) add(child, `${key}.${name}`)
    }
  }
  for (const [file, dictionary] of Object.entries(modules))
    add(dictionary, file.replace(/^.*\/|\.json$/g, ''))
  return texts
}

/** Fills "{name}"; "{{name}}" belongs to the caller and stays as it is. */
export function fillPlaceholders(text: string, variables?: Variables): string {
  if (!variables) return text
  return text.replace(/\{\{[^{}]*\}\}|\{(\w+)\}/g, (match, name: string | undefined) => {
    const value = name !== undefined && Object.hasOwn(variables, name) ? variables[name] : undefined
    return value === undefined || value === null ? match : String(value)
  })
}
