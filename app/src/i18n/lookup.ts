export interface Dictionary {
  [key: string]: string | Dictionary
}

export type Variables = Record<string, string | number | null | undefined>

/** Takes modules named "./en/<namespace>.json" and answers one tree with the namespaces on top. */
export function buildDictionary(modules: Record<string, Dictionary>): Dictionary {
  const tree: Dictionary = {}
  for (const [file, texts] of Object.entries(modules)) tree[file.replace(/^.*\/|\.json$/g, '')] = texts
  return tree
}

export function findText(dictionary: Dictionary, key: string): string | undefined {
  let node: string | Dictionary | undefined = dictionary
  for (const part of key.split('.')) {
    if (typeof node !== 'object' || !Object.hasOwn(node, part)) return undefined
    node = node[part]
  }
  return typeof node === 'string' ? node : undefined
}

/** Fills "{name}"; "{{name}}" belongs to the caller and stays as it is. */
export function fillPlaceholders(text: string, variables?: Variables): string {
  if (!variables) return text
  return text.replace(/\{\{[^{}]*\}\}|\{(\w+)\}/g, (match, name: string | undefined) => {
    const value = name !== undefined && Object.hasOwn(variables, name) ? variables[name] : undefined
    return value === undefined || value === null ? match : String(value)
  })
}
