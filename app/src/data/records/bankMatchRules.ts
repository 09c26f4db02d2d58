import { type InState, recordList } from '../recordKind'

export interface BankMatchCondition {
  field: 'counterparty' | 'purposeText' | 'counterpartyIban'
  operator: 'contains' | 'equals'
  value: string
}

/** What happens with certain bank lines before documents are looked for. */
export interface BankMatchRule {
  id: string
  userId: string
  name: string
  /** The rule with the lowest number goes first. */
  priority: number
  enabled: boolean
  /** The rule applies where all conditions hold. */
  conditions: readonly BankMatchCondition[]
  action: { type: 'ignore' | 'bankFee' }
  hitCount: number
  lastHitAt: string | null
  createdAt: string
  updatedAt: string
}

declare module '@/types/appState' {
  interface AppState {
    bankMatchRules: InState<typeof bankMatchRules>
  }
}

export const bankMatchRules = recordList<BankMatchRule>('bankMatchRules', {
  isSensitive: true,
  bookkeeping: ['hitCount', 'lastHitAt'],
  refersTo: { userId: null },
})
