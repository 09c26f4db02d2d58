/*
 * Edits one location or set: name, status, photos, linked scenes, master, map and the sections of
 * detail fields. It holds no draft of its own; controls pass a partial record to onChange, photos
 * go through onPhotos, and the new values return through the location prop. The master is looked
 * up in the list of locations and supplies the inherited values beside the fields. Both the
 * overview fields and the sections are drawn by the same input helper, so a field behaves alike in
 * either place.
 */
import { ChevronRight, CornerLeftUp, Ellipsis, FileDown, ListPlus, Trash2 } from 'lucide-react'
import { useProjectAccess } from '@/core/collab'
import { useScenes } from '@/core/preproduction'
import { resolveShootLocation } from '@/data/location'
import {
  type LocationField,
  labelOf,
  locationSections,
  locationStatuses,
  locationStatusLabel,
  overviewFields,
  readLocationStatus,
} from '@/data/preproduction/locations'
import type { ShootLocation } from '@/data/records/project-sections/productionHub'
import { useTranslation } from '@/i18n'
import { IconButton, Menu, Select, TextField } from '@/shared/components'
import { HospitalSearch, MainSwitch, PointFields, SketchField } from '@/shared/components/places'
import { DetailInput } from './DetailInput'
import { LinkedScenes } from './LinkedScenes'
import { type ChangePhotos, LocationPhotos } from './LocationPhotos'
import './LocationDetails.css'

/**
 * Here locations has to be the whole list, not just the open place: the master, the sets, the
 * choices for a master and the inherited values are all looked up in it.
 */
interface LocationDetailsProps {
  projectId: string
  location: ShootLocation
  locations: readonly ShootLocation[]
  isNew: boolean
  onChange: (fields: Partial<ShootLocation>) => void
  onPhotos: ChangePhotos
  onAddSet: () => void
  onExport: () => void
  onRemove: () => void
}

/**
 * The value of the "None" option in the master select. It never reaches the record, as onChange
 * turns it back into undefined.
 */
const alone = 'none'

/** Everything that a recce finds out about one place. */
export function LocationDetails({
  projectId,
  location,
  locations,
  isNew,
  onChange,
  onPhotos,
  onAddSet,
  onExport,
  onRemove,
}: LocationDetailsProps) {
  const { t } = useTranslation()
  const { canViewBudget } = useProjectAccess(projectId)
  const scenes = useScenes(projectId)
  // Undefined for a location of its own, and also when parentId points to a place that is not in
  // the list. Then no inherited values appear, and the menu offers to add a set.
  const master = locations.find(({ id }) => id === location.parentId)
  // A place with sets gets no master select, and the select lists just places without a parentId.
  // Together they keep the nesting offered here to one level: if A has set B, A can't be put below
  // C, and B can't be chosen as a master.
  const hasSets = locations.some(({ parentId }) => parentId === location.id)
  const untitled = t('locations.untitled', 'Untitled location')
  // Draws one field with the place's own value and, apart from it, the master's value for the same
  // key. Keeping them separate means that an inherited value is not saved as the set's own merely
  // by being shown.
  const input = (field: LocationField) => {
    const detail = (
      <DetailInput
        key={field.key}
        field={field}
        value={location[field.key]}
        inherited={master?.[field.key]}
        onSave={(value) => onChange({ [field.key]: value })}
      />
    )
    // The hospital alone gets a search beside its input. Both write the same key, so a chosen
    // result replaces what was typed. The search works from the resolved location rather than the
    // raw record.
    if (field.key !== 'hospital') return detail
    return (
      <div key={field.key} className="hospital-field">
        {detail}
        <HospitalSearch
          location={resolveShootLocation(location.id, locations)}
          onChoose={(hospital) => onChange({ hospital })}
        />
      </div>
    )
  }
  return (
    <article className="location-details ui-card">
      <header>
        <div className="grow">
          <TextField
            className="name"
            aria-label={t('places.name', 'Name')}
            placeholder={untitled}
            autoFocus={isNew}
            autoComplete="off"
            value={location.name ?? ''}
            onChange={(name) => onChange({ name })}
          />
          {master && (
            <small className="muted">
              {t('locations.setOf', 'Set of {name}', { name: master.name || untitled })}
            </small>
          )}
        </div>
        <Select
          aria-label={t('locations.status.label', 'Location status')}
          value={readLocationStatus(location.status)}
          onChange={(status) => onChange({ status })}
          options={locationStatuses.map((status) => ({
            value: status,
            label: locationStatusLabel(status, t),
          }))}
        />
        <Menu
          align="end"
          trigger={<IconButton icon={Ellipsis} label={t('ui.more', 'More')} />}
          items={[
            !master && {
              edits: true,
              label: t('locations.addSet', 'Add set'),
              icon: ListPlus,
              onSelect: onAddSet,
            },
            master && {
              label: t('locations.promote', 'Make it a location of its own'),
              edits: true,
              icon: CornerLeftUp,
              // Cuts the tie to the master and touches no other field, so what the set has of its
              // own stays with it.
              onSelect: () => onChange({ parentId: undefined }),
            },
            {
              label: t('locations.report.exportOne', 'Export this location'),
              icon: FileDown,
              onSelect: onExport,
            },
            {
              label: t('locations.delete', 'Delete location'),
              icon: Trash2,
              danger: true,
              onSelect: onRemove,
            },
          ]}
        />
      </header>
      <LocationPhotos photos={location.photos} onChange={onPhotos} />
      <div className="fields">
        <LinkedScenes
          scenes={scenes}
          ids={location.sceneIds ?? []}
          onChange={(sceneIds) => onChange({ sceneIds })}
        />
        {!hasSets && (
          <Select
            label={t('locations.master', 'Master location')}
            value={master?.id ?? alone}
            onChange={(parentId) => onChange({ parentId: parentId === alone ? undefined : parentId })}
            options={[
              { value: alone, label: t('locations.noMaster', 'None') },
              ...locations
                .filter(({ id, parentId }) => id !== location.id && !parentId)
                .map(({ id, name }) => ({ value: id, label: name || untitled })),
            ]}
          />
        )}
        {overviewFields.map(input)}
      </div>
      <details>
        <summary>
          <ChevronRight />
          <b>{t('locations.sections.map', 'Map and pin')}</b>
        </summary>
        <div className="fields">
          <PointFields location={location} onChange={onChange} />
          <SketchField sketch={location.sketch} onChange={(sketch) => onChange({ sketch })} />
          {locations.length > 1 && <MainSwitch isMain={location.isPrimary} onChange={onChange} />}
        </div>
      </details>
      {locationSections.map((section) => {
        // Leaves out the whole section, its heading and summary included, because the summary
        // would otherwise show the amounts while the section is closed.
        if (section.id === 'costs' && !canViewBudget) return null
        // Counts a field when it holds more than spaces: the values "Gate B", "  " and undefined
        // give one filled field. The same list feeds the summary text and the number behind it.
        const filled = section.fields.filter(({ key }) => location[key]?.trim())
        // The summary names the master just when the section has no value of its own and the
        // master has one in a field marked isInherited. A single own value switches the summary to
        // the own values, even if other fields are still inherited.
        const shared =
          !filled.length && section.fields.some(({ key, isInherited }) => isInherited && master?.[key])
        return (
          <details key={section.id}>
            <summary>
              <ChevronRight />
              <b>{labelOf(section, t)}</b>
              <span className="muted clip grow">
                {shared
                  ? t('locations.inheritedFrom', 'Inherited from {name}', { name: master?.name || untitled })
                  : filled.map(({ key }) => location[key]).join(', ')}
              </span>
              {filled.length > 0 && <small className="muted">{filled.length}</small>}
            </summary>
            <div className="fields">{section.fields.map(input)}</div>
          </details>
        )
      })}
    </article>
  )
}
