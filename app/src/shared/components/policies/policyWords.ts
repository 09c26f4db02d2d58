/*
 * Holds the kinds of policy in the order the form offers them, and the words by which a kind and a
 * policy are shown.
 */
import type { InsurancePolicy } from '@/data/insurance'
import type { Translate } from '@/i18n'

export const policyTypes = ['all-risk', 'transit', 'studio', 'third-party-liability', 'other'] as const

/**
 * There is no default, so under strict null checks a new kind fails to compile until it has a word
 * here.
 */
export function policyTypeLabel(t: Translate, type: InsurancePolicy['policy_type']): string {
  switch (type) {
    case 'all-risk':
      return t('insurance.type.allRisk', 'All-risk')
    case 'transit':
      return t('insurance.type.transit', 'Transit')
    case 'studio':
      return t('insurance.type.studio', 'Studio')
    case 'third-party-liability':
      return t('insurance.type.liability', 'Third-party liability')
    case 'other':
      return t('insurance.type.other', 'Other')
  }
}

/**
 * An empty insurer falls through to the number.
 */
export const policyName = ({ provider, policy_number }: InsurancePolicy): string => provider || policy_number
