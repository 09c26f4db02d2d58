import { groupBy } from '@common/groupBy'
import { CREW_DEPARTMENT_ORDER, departmentLabel, departmentOfPerson } from '@/data/collab'
import type { Translate } from '@/i18n'
import type { ListGroup } from '@/shared/components/ListPage'
import type { TemporaryCrewMember } from '@/types'

/** The crew by department, as its list is read; in each, people keep the order in which they were entered. */
export function groupCrew(
  crew: readonly TemporaryCrewMember[],
  t: Translate,
): ListGroup<TemporaryCrewMember>[] {
  const groups = groupBy(crew, (member) => departmentOfPerson(member) ?? 'others')
  const titles = [
    ...CREW_DEPARTMENT_ORDER.map((key) => [key, departmentLabel(t, key)] as const),
    ['others', t('contacts.others', 'Without department')] as const,
  ]
  return titles.flatMap(([id, title]) => {
    const entries = groups.get(id)
    return entries ? [{ id, title, entries }] : []
  })
}
