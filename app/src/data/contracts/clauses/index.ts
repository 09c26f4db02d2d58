import type { Contract, ContractLanguage } from '@/data/records/contracts'
import type { ClausePhrases } from './clausePhrases'
import { buildContractText, type ContractText } from './contractText'

/** The phrases of each language, in a file of its own: nobody loads the others. */
const languages: Record<ContractLanguage, () => Promise<{ default: ClausePhrases }>> = {
  de: () => import('./de'),
  en: () => import('./en'),
  fr: () => import('./fr'),
  it: () => import('./it'),
}

/** What a contract says, in its own language. */
export async function loadContractText(
  contract: Pick<Contract, 'formData' | 'tariffId' | 'language'>,
): Promise<ContractText> {
  const { formData, language } = contract
  if (formData.order) return (await import('./orderText')).buildOrderText(formData, formData.order, language)
  const { default: words } = await languages[language]()
  return buildContractText(contract, words)
}

/** Clauses for a crew engagement, to stand in the terms of a quote. */
export async function loadEngagementTerms(language: 'de' | 'en'): Promise<string> {
  const [{ default: words }, { buildEngagementTerms }] = await Promise.all([
    languages[language](),
    import('./engagementTerms'),
  ])
  return buildEngagementTerms(words, language)
}

export type { ClauseRun } from './clause'
export type { ContractText, PartyText } from './contractText'
