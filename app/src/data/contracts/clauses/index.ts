import type { Contract, ContractLanguage } from '@/data/records/contracts'
import { buildClauses } from './buildClauses'
import type { Clause } from './clause'
import type { ClausePhrases } from './clausePhrases'

/** One file for each language: nobody loads the others. */
const languages: Record<ContractLanguage, () => Promise<{ default: ClausePhrases }>> = {
  de: () => import('./de'),
  en: () => import('./en'),
  fr: () => import('./fr'),
  it: () => import('./it'),
}

/** The clauses of a contract in its own language. */
export async function loadClauses({
  formData,
  tariffId,
  language,
}: Pick<Contract, 'formData' | 'tariffId' | 'language'>): Promise<Clause[]> {
  const { default: words } = await languages[language]()
  return buildClauses(formData, tariffId, language, words)
}

/** What a paper in that language calls itself and those who sign it. */
export async function loadPaperWords(
  language: ContractLanguage,
): Promise<Pick<ClausePhrases, 'kind' | 'roles'>> {
  return (await languages[language]()).default
}

export type { Clause, ClauseRun, ClauseText } from './clause'
