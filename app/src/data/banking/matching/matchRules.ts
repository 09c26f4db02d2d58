/*
 * Fills up a partial rule to a whole record, and finds the one rule that decides about a payment.
 * `findMatchRule` drops rules that are off or have no condition, sorts the rest and takes the
 * first whose conditions all pass `holds`.
 */
import type { BankMatchCondition, BankMatchRule } from '@/data/records/bankMatchRules'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { generateId } from '@/shared/utils/generateId'
import { isRecord, nowIso } from '@/shared/utils/plain'
import { plainLetters } from '@/shared/utils/plainLetters'
import { canonicalText } from '../lines/dedupHash'

/**
 * Keeps what `partial` brings, except that `updatedAt` becomes `now` each time. A missing
 * `enabled` counts as on.
 */
export function createBankMatchRuleRecord(
  partial: Partial<BankMatchRule>,
  { now = nowIso(), id = generateId() }: { now?: string; id?: string } = {},
): BankMatchRule {
  if (!isRecord(partial)) throw new Error('createBankMatchRuleRecord: partial is required')
  const { name, action } = partial
  if (typeof name !== 'string' || !name.trim()) throw new Error('createBankMatchRuleRecord: name is required')
  if (!isRecord(action)) throw new Error('createBankMatchRuleRecord: action is required')
  return {
    id: partial.id ?? id,
    userId: partial.userId ?? '',
    name: name.trim(),
    priority: partial.priority ?? 100,
    enabled: partial.enabled !== false,
    conditions: partial.conditions ?? [],
    action,
    hitCount: partial.hitCount ?? 0,
    lastHitAt: partial.lastHitAt ?? null,
    createdAt: partial.createdAt ?? now,
    updatedAt: now,
  }
}

/**
 * Both sides go through this, so "KRANICH-film" is found in "Kranich Film".
 */
const comparable = (text: string | null | undefined) => plainLetters(canonicalText(text).toLowerCase())

function holds({ field, operator, value }: BankMatchCondition, line: BankTransaction): boolean {
  const text = comparable(line[field])
  const wanted = comparable(value)
  // A blank value has to fail here: every text includes "", so it would otherwise fit all
  // payments.
  return wanted !== '' && (operator === 'equals' ? text === wanted : text.includes(wanted))
}

/** The first rule that fits, by priority. One without a condition fits nothing. */
export function findMatchRule(
  line: BankTransaction,
  rules: readonly BankMatchRule[],
): BankMatchRule | undefined {
  // The lowest number goes first and equal ones go by `id`, so the order in which rules arrive
  // decides nothing.
  return rules
    .filter(({ enabled, conditions }) => enabled && conditions.length > 0)
    .toSorted((one, other) => one.priority - other.priority || (one.id < other.id ? -1 : 1))
    .find(({ conditions }) => conditions.every((condition) => holds(condition, line)))
}
