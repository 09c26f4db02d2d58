/*
 * Shows the search field for rules and passes typed text up, turning an emptied field into
 * `clearSearch` instead of a search for nothing.
 */
import type { Translate } from '@/i18n'
import { SearchField } from '@/shared/components'

interface RuleSearchBoxProps {
  search: string
  setSearch: (search: string) => void
  clearSearch: () => void
  t: Translate
}

export const RuleSearchBox = ({ search, setSearch, clearSearch, t }: RuleSearchBoxProps) => (
  <SearchField
    label={t('autoGear.searchRules', 'Search rules…')}
    value={search}
    onChange={(text) => (text ? setSearch(text) : clearSearch())}
  />
)
