/*
 * Joins the list, the details and the aside of a project's places, and turns their callbacks into
 * changes of the stored records. The open place is kept as an id in the search parameters, and the
 * record itself is looked up anew on each render. Wide screens show list and details together,
 * narrow ones either of the two. Adding, whether from the empty state, the tools or as a set, runs
 * through one function that also opens the new place.
 */
import { ChevronLeft, Plus } from 'lucide-react'
import { useState } from 'react'
import type { ShootLocation } from '@/data/records/project-sections/productionHub'
import { useTranslation } from '@/i18n'
import { Button, EmptyState } from '@/shared/components'
import { usePlaces } from '@/shared/components/places'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useSearchParamsState } from '@/shared/hooks/ui/useSearchParamsState'
import { ViewTools } from '../shell/ViewTools'
import type { SubTabProps } from '../subTabs'
import { LocationAside } from './LocationAside'
import { LocationDetails } from './LocationDetails'
import { LocationList } from './LocationList'
import { useLocationReport } from './useLocationReport'
import './LocationView.css'

/** The places of a project, from the first scouting to the report. */
export default function LocationView({ projectId }: SubTabProps) {
  const { t } = useTranslation()
  const { places, canEdit, add, edit, update, remove } = usePlaces(projectId, 'shootLocations')
  // The id may be missing or belong to a place that is gone. A wide screen then opens the first
  // place, and a narrow one shows the list.
  const [openId, setOpenId] = useSearchParamsState('place')
  // Remembers the place added last, so that its details open with the cursor in the name field.
  // Places opened from the list don't match it and leave the focus alone, unless it is that same
  // place.
  const [newId, setNewId] = useState('')
  const isWide = useMediaQuery('(min-width: 768px)')
  const report = useLocationReport(projectId)
  // Offers the report on all places, and nothing while there are none. It has to stay above the
  // early return for the empty state, as hooks must run in the same order on every render.
  usePageExport({
    paper: places.length
      ? { label: t('locations.report.export', 'Export location report'), make: () => report.exportReport() }
      : null,
  })
  // Phones show the list first, and one place at a time.
  const open = places.find(({ id }) => id === openId) ?? (isWide ? places[0] : undefined)
  // Creates the place first, because edit needs its id; a set gets its parentId this way. Callers
  // wrap it in an arrow function, since a click event passed straight in would be taken for
  // fields.
  const addPlace = (fields: Partial<ShootLocation> = {}) => {
    const id = add()
    if (Object.keys(fields).length) edit(id, fields)
    setNewId(id)
    setOpenId(id)
  }
  const addLabel = t('places.addLocation', 'Add location')
  if (!places.length) {
    return (
      <EmptyState
        illustration="case"
        title={t('locations.empty.title', 'No locations yet')}
        description={t(
          'locations.empty.text',
          'Each place with its photos, its way in and whom to ask. Call sheets take over what stands here.',
        )}
        action={canEdit ? { label: addLabel, icon: Plus, onClick: () => addPlace() } : undefined}
      />
    )
  }
  return (
    <div className="locations">
      {canEdit && (
        <ViewTools>
          <Button icon={Plus} onClick={() => addPlace()}>
            {addLabel}
          </Button>
        </ViewTools>
      )}
      {(isWide || !open) && (
        <LocationList projectId={projectId} locations={places} openId={open?.id} onOpen={setOpenId} />
      )}
      {open && (
        <>
          {!isWide && (
            <Button variant="quiet" icon={ChevronLeft} onClick={() => setOpenId(null)}>
              {t('locations.all', 'All locations')}
            </Button>
          )}
          <LocationDetails
            key={open.id}
            projectId={projectId}
            location={open}
            locations={places}
            isNew={open.id === newId}
            onChange={(fields) => edit(open.id, fields)}
            onPhotos={(change, gesture) =>
              update(open.id, (place) => ({ ...place, photos: change(place.photos ?? []) }), gesture)
            }
            onAddSet={() => addPlace({ parentId: open.id })}
            onExport={() => void report.exportReport(open.id)}
            onRemove={() => {
              // Clears the id along with the place: a narrow screen returns to the list, a wide
              // one falls back to the first place left.
              remove(open.id)
              setOpenId(null)
            }}
          />
          <LocationAside projectId={projectId} location={open} locations={places} />
        </>
      )}
    </div>
  )
}
