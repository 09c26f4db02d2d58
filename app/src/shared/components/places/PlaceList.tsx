/*
 * Shows places as a list that unfolds one at a time, with buttons to add and delete for those who
 * may edit. It holds only which place is open and which was added last; the places come in as
 * props and change through `add` and `remove`. The caller supplies the fields through the
 * `children` function, which runs for the open place alone, so closed places have no mounted
 * fields.
 */
import { ChevronDown, Plus } from 'lucide-react'
import { type ReactNode, useId, useState } from 'react'
import { entityIds } from '@/data/collab/fieldGroups/entityIds'
import { useTranslation } from '@/i18n'
import { Badge } from '../Badge'
import { Button } from '../Button'
import { CoEdited } from '../collab/CoEdited'
import { DeleteButton } from '../DeleteButton'
import './PlaceList.css'

interface Place {
  id: string
  name?: string
  address?: string
  isPrimary?: boolean
}

/**
 * T keeps the caller's own record type, so `children` gets the full record and not just the four
 * fields the list itself reads.
 */
interface PlaceListProps<T extends Place> {
  places: readonly T[]
  addLabel: string
  /** Whoever only reads the project is offered no change. */
  canEdit: boolean
  /**
   * Has to answer the id of the place it added, because the list opens places by id.
   */
  add: () => string
  remove: (id: string) => void
  /** The fields of the open place. */
  children: (place: T, isNew: boolean) => ReactNode
}

/** Places one below the other; one at a time shows its fields. */
export function PlaceList<T extends Place>({
  places,
  addLabel,
  canEdit,
  add,
  remove,
  children,
}: PlaceListProps<T>) {
  const { t } = useTranslation()
  // Keeps the ids for `aria-controls` apart where two lists on a page show the same place.
  const idBase = useId()
  // A single id instead of a flag for each place: opening one closes the one before. The id of a
  // removed place may stay here; it matches nothing until an undo brings the place back, which
  // then shows open.
  const [openId, setOpenId] = useState<string | null>(null)
  // Replaced by the next added place but not reset on closing, so a new place that is folded and
  // opened again still counts as new.
  const [newId, setNewId] = useState<string | null>(null)
  return (
    <div className="places">
      {places.length > 0 && (
        <ul>
          {places.map((place) => {
            const isOpen = place.id === openId
            const name = place.name || t('places.unnamed', 'Unnamed place')
            return (
              <li key={place.id} className={isOpen ? 'is-open' : undefined}>
                <div className="place-row">
                  <button
                    type="button"
                    className="ui-fold"
                    aria-expanded={isOpen}
                    aria-controls={`${idBase}-${place.id}`}
                    onClick={() => setOpenId(isOpen ? null : place.id)}
                  >
                    <ChevronDown />
                    <span className="words">
                      <b className="clip">{name}</b>
                      <span className="muted clip">{place.address}</span>
                    </span>
                  </button>
                  {place.isPrimary && places.length > 1 && <Badge>{t('places.main', 'Main')}</Badge>}
                  {canEdit && (
                    <DeleteButton
                      label={t('places.remove', 'Remove {name}', { name })}
                      onDelete={() => remove(place.id)}
                    />
                  )}
                </div>
                <div id={`${idBase}-${place.id}`} hidden={!isOpen}>
                  {isOpen && (
                    <CoEdited id={entityIds.place(place.id)}>
                      <div className="place-fields">{children(place, place.id === newId)}</div>
                    </CoEdited>
                  )}
                </div>
              </li>
            )
          })}
        </ul>
      )}
      {canEdit && (
        <Button
          icon={Plus}
          onClick={() => {
            // Both states are set in one handler and rendered together, so the fields mount with
            // `isNew` already true. The focus on the name depends on that, as `autoFocus` acts on
            // mounting only.
            const id = add()
            setNewId(id)
            setOpenId(id)
          }}
        >
          {addLabel}
        </Button>
      )}
    </div>
  )
}
