import { groupBy } from '@common/groupBy'
import { Building2, Layers, Star, UserRound } from 'lucide-react'
import { type ComponentProps, memo, useMemo } from 'react'
import { CREW_DEPARTMENT_ORDER, departmentLabel, departmentsOfPerson } from '@/data/collab'
import { isCompany } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { useTranslation } from '@/i18n'
import { Facets } from '@/shared/components/ListPage'
import { type DirectoryView, filterContacts } from './findContacts'

interface ContactFacetsProps {
  contacts: readonly Contact[]
  view: DirectoryView
  onChange: (view: DirectoryView) => void
}

/** Which part of the address book is shown. */
export const ContactFacets = memo(function ContactFacets({ contacts, view, onChange }: ContactFacetsProps) {
  const { t } = useTranslation()
  const counts = useMemo(() => {
    const people = filterContacts(contacts, { part: 'people' })
    return {
      all: contacts.length,
      favorites: filterContacts(contacts, { part: 'favorites' }).length,
      people: people.length,
      companies: contacts.length - people.length,
      departments: groupBy(
        contacts.flatMap((contact) => (isCompany(contact) ? [] : departmentsOfPerson(contact))),
        (department) => department,
      ),
    }
  }, [contacts])
  const part = (id: DirectoryView['part'], label: string, icon: typeof Star) => ({
    id,
    label,
    count: counts[id],
    icon,
    isCurrent: view.part === id && !view.department,
    onSelect: () => onChange({ part: id }),
  })
  const title = t('contacts.departments', 'Department')
  const entries: ComponentProps<typeof Facets>['entries'] = [
    part('favorites', t('contacts.favorites', 'Favorites'), Star),
    part('all', t('contacts.all', 'All contacts'), Layers),
    part('people', t('contacts.people', 'People'), UserRound),
    part('companies', t('contacts.companies', 'Companies'), Building2),
    // Companies have no department.
    ...(view.part === 'companies'
      ? []
      : [
          title,
          ...CREW_DEPARTMENT_ORDER.map((department) => ({
            id: department,
            label: departmentLabel(t, department),
            count: counts.departments.get(department)?.length ?? 0,
            isCurrent: view.department === department,
            onSelect: () => onChange({ part: 'people', department }),
          })),
        ]),
  ]
  return <Facets label={t('contacts.parts', 'Parts of the address book')} entries={entries} />
})
