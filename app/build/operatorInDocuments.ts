import { operatorFacts } from '../src/features/legal/readOperator.ts'
import type { Operator } from '../src/shared/services/operator.ts'

const place = /\{\{operator\.(\w+)(?:\.([^}]+))?\}\}/g

/**
 * Documents about the law name the operator as "{{operator.name}}", and an agreement as
 * "{{operator.agreements.Stripe}}". Answers their texts by path, filled in.
 */
export function nameOperator(
  texts: ReadonlyMap<string, string>,
  operator: Operator | null,
): Map<string, string> {
  const { agreements = {}, ...facts } = operator ?? {}
  const unlisted = new Set(Object.keys(agreements))
  const fill = (path: string) => (written: string, fact: string, partner?: string) => {
    if (!operatorFacts.includes(fact) || (fact === 'agreements') !== Boolean(partner))
      throw new Error(`docs/${path}: nobody knows what ${written} is.`)
    if (partner) {
      unlisted.delete(partner)
      const day = Object.hasOwn(agreements, partner) && agreements[partner]
      return day ? `✅ ${day}` : '⏳ pending'
    }
    const value = facts[fact as keyof typeof facts]
    return [value ?? 'not named yet'].flat().join(', ')
  }
  const filled = [...texts].map(([path, text]) => [path, text.replace(place, fill(path))] as const)
  if (unlisted.size)
    throw new Error(`OPERATOR_FILE has agreements that no document lists: ${[...unlisted].join(', ')}.`)
  return new Map(filled)
}
