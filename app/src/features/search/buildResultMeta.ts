/*
 * Turns a search result into translated label and value pairs in a fixed order, without those that
 * have no value.
 */
import type { SearchResult } from '@/core/search'
import type { Translate } from '@/i18n'

interface MetaRow {
  label: string
  value: string
}

/** What is known of a result, for the panel beside the list. */
export function buildResultMeta(result: SearchResult, t: Translate): MetaRow[] {
  const { category, client, location, itemCount, manufacturer, role, department, date, status } = result
  // A row may lack its value up to here, as the last step drops it. Dates keep only their first
  // ten characters: "2027-03-01T09:30" gives "2027-03-01".
  const rows: [label: string, value: string | null | undefined][] = [
    [t('search.meta.project', 'Project'), result.project?.name],
    [t('search.meta.category', 'Category'), category],
    [t('search.meta.client', 'Client'), client],
    [t('search.meta.location', 'Location'), location],
    [t('search.meta.items', 'Items'), itemCount?.toString()],
    [t('search.meta.brand', 'Brand'), manufacturer],
    [t('search.meta.role', 'Role'), role],
    [t('search.meta.department', 'Dept'), department],
    [t('search.meta.date', 'Date'), date?.slice(0, 10)],
    [t('search.meta.status', 'Status'), status],
  ]
  // An empty text is dropped like null, but a count of 0 stays, because it is the text "0" by now.
  return rows.flatMap(([label, value]) => (value ? { label, value } : []))
}
