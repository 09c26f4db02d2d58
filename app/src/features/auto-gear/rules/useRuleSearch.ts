/*
 * Filters and ranks rules by the words of a query, with a hook that holds the query. The hook
 * searches with a deferred copy of the text, so the field stays quick and the list may trail it
 * briefly.
 */
import { useDeferredValue, useMemo, useState } from 'react'
import { type AutoGearRule, ruleSearchFields } from '@/data/auto-gear'
import type { Translate } from '@/i18n'
import { matchAllTerms, tokenizeSearchQuery } from '@/shared/utils/searchUtils'

/** The rules in which every word of a query is found, the best matches first. */
export function searchRules(rules: readonly AutoGearRule[], query: string, t?: Translate) {
  const terms = tokenizeSearchQuery(query)
  // Without words the same array comes back, in its own order.
  if (!terms.length) return rules
  // Tier outweighs score: tier 2 with score 1 comes before tier 1 with score 9.
  return rules
    .flatMap((rule) => {
      const match = matchAllTerms(ruleSearchFields(rule, t), terms)
      return match ? [{ rule, ...match }] : []
    })
    .sort((a, b) => b.tier - a.tier || b.score - a.score)
    .map(({ rule }) => rule)
}

export function useRuleSearch(rules: readonly AutoGearRule[], t?: Translate) {
  const [search, setSearch] = useState('')
  const settled = useDeferredValue(search)
  const filteredRules = useMemo(() => searchRules(rules, settled, t), [rules, settled, t])
  return {
    search,
    setSearch,
    clearSearch: () => setSearch(''),
    filteredRules,
    isFiltering: search.trim() !== '',
  }
}
