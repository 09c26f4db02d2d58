import { ListChecks } from 'lucide-react'
import { providerIdentity, rowsFromProvider } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import type { GearItem } from '@/types'
import { useGearList } from '../gearListView'
import { useProviderLook } from './providerLook'

/** Selects what the same provider supplies in this department: once a house has answered, all its rows change together. */
export function SelectSameProvider({ item, onSelected }: { item: GearItem; onSelected: () => void }) {
  const { t } = useTranslation()
  const { holder, view } = useGearList()
  const { nameOf } = useProviderLook()
  const project = holder.find()
  const uid = useAuthContext().auth.user?.uid
  const providers = new Map(
    item.providerAssignments?.map((assignment) => [providerIdentity(assignment, uid), assignment]),
  )
  const offers = [...providers].flatMap(([key, assignment]) => {
    const ids = project ? rowsFromProvider(project, item.id, assignment, uid) : []
    return ids.length > 1 ? [{ key, ids, name: nameOf(assignment) }] : []
  })
  if (!offers.length) return null
  return (
    <>
      <hr className="ui-menu-line" />
      {offers.map(({ key, ids, name }) => (
        <button
          key={key}
          type="button"
          className="opt"
          onClick={() => {
            onSelected()
            view.setState({ selected: new Set(ids), dialogIds: [] })
          }}
        >
          <ListChecks />
          <span className="grow">{t('provider.selectAll', 'Select all from {name}', { name })}</span>
          <small className="muted">{ids.length}</small>
        </button>
      ))}
    </>
  )
}
