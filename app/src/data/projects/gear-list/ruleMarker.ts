// Older rows carry the name of the rule that added them inside a text: "Spare [Added by rule: Rain]".
const marker = /\[Added by rule: ([^\]]*)\]/g

/** Names of the rules that a text mentions, each once. */
export function ruleNamesIn(text: unknown): string[] {
  if (typeof text !== 'string') return []
  return [...new Set([...text.matchAll(marker)].map((match) => (match[1] ?? '').trim()).filter(Boolean))]
}

export function withoutRuleMarkers(text: unknown): string {
  return typeof text === 'string' ? text.replace(marker, ' ').replace(/\s+/g, ' ').trim() : ''
}
