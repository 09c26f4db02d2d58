/*
 * Edits the matte box and the filters of one camera package. FilterList is a part of its own that
 * needs just the package and set; the section puts it below the choice of the matte box and sums
 * up both in its heading. Nothing is held here: values are read from the package, and edits go
 * back through set under a path such as matteboxFilter.filters. The device catalogue decides which
 * filter types exist and which grades each of them offers.
 */
import { memo } from 'react'
import { deviceTable, deviceValue } from '@/data/devices'
import { gradesOf } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'
import { DeviceSelectField, useDeviceOptions } from '@/shared/components/DeviceSelectField'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import type { FilterNeed } from '@/types'
import { FILTER_SIZES } from './choices'
import { ChoiceGroup } from './controls/ChoiceGroup'
import { ChoiceSelect } from './controls/ChoiceSelect'
import { EntryList } from './controls/EntryList'
import { FormSection } from './controls/FormSection'
import type { PackageSectionProps } from './packageSection'

/** What goes in front of the lens. */
export function FilterList({ cameraPackage, set }: Pick<PackageSectionProps, 'cameraPackage' | 'set'>) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  // The keys of this table are the types on offer, and the entry of a type may carry its list of
  // grades.
  const filterTypes = deviceTable(deviceCatalog, 'filterOptions')
  // Stays undefined for a package without filters. The first new filter then gets the first of
  // FILTER_SIZES, while a later one takes the size of the last filter in the list, unless that
  // size is empty.
  const filters = cameraPackage.matteboxFilter?.filters
  return (
    <EntryList<FilterNeed>
      label={t('project.requirements.filters.list', 'Filters')}
      empty={t('project.requirements.filters.empty', 'No filters yet.')}
      addLabel={t('project.requirements.filters.add', 'Add filter')}
      entries={filters}
      onChange={(value) => set('matteboxFilter.filters', value)}
      // The next filter is mostly of the same size.
      newEntry={() => ({ type: '', size: filters?.at(-1)?.size || FILTER_SIZES[0], grade: '', notes: '' })}
      deleteLabel={({ type = '' }) =>
        t('project.requirements.filters.delete', 'Delete filter {name}', { name: type })
      }
    >
      {(filter, change) => {
        // Grades depend on the type, which is why choosing another type also empties the grade.
        // Something other than a list means that the type has no grades to offer. The group is
        // still shown if the filter has a stored grade, so that an existing value does not vanish
        // from the form.
        const grades = deviceValue(filterTypes[filter.type ?? ''], 'grades')
        // A filter keeps its grades in one string: ticking 0.3 and 0.6 stores "0.3, 0.6", and
        // gradesOf turns the string back into single values for the group. Ticking nothing stores
        // an empty string.
        return (
          <>
            <ChoiceSelect
              label={t('project.requirements.filters.type', 'Type')}
              options={Object.keys(filterTypes)}
              value={filter.type}
              onChange={(type) => change({ type, grade: '' })}
            />
            <ChoiceSelect
              label={t('project.requirements.filters.size', 'Size')}
              options={FILTER_SIZES}
              value={filter.size}
              onChange={(size) => change({ size })}
            />
            <TextField
              className="is-wide"
              label={t('project.requirements.notes', 'Notes')}
              value={filter.notes ?? ''}
              onChange={(notes) => change({ notes })}
            />
            {(Array.isArray(grades) || filter.grade) && (
              <ChoiceGroup
                label={t('project.requirements.filters.grades', 'Grades')}
                options={Array.isArray(grades) ? grades.map(String) : []}
                value={gradesOf(filter.grade)}
                onChange={(value) => change({ grade: value.join(', ') })}
              />
            )}
          </>
        )
      }}
    </EntryList>
  )
}

/** The matte box and what goes in front of the lens; one row on the gear list for each grade. */
export const MatteboxFilterSection = memo(function MatteboxFilterSection({
  cameraPackage,
  set,
}: PackageSectionProps) {
  const { t } = useTranslation()
  const matteboxes = useDeviceOptions('accessories.matteboxes')
  // A package without this part shows an empty matte box and no filters. Only the matte box gets a
  // default here, as the summary has its own for the list.
  const { mattebox = '', filters } = cameraPackage.matteboxFilter ?? {}
  const title = t('project.requirements.filters.title', 'Matte box, filters')
  // The summary names the matte box first and then each filter with its grades. The trim matters
  // for a filter with only one of the two: type ND without a grade gives "ND" and not "ND" with a
  // space after it.
  return (
    <FormSection
      name="mattebox"
      title={title}
      isOfPackage
      summary={[mattebox, ...(filters ?? []).map(({ type = '', grade = '' }) => `${type} ${grade}`.trim())]}
    >
      <div className="req-fields">
        <DeviceSelectField
          className="is-wide"
          label={t('project.requirements.mattebox', 'Matte box')}
          noneLabel={t('project.requirements.none', 'None')}
          options={matteboxes}
          value={mattebox}
          onChange={(value) => set('matteboxFilter.mattebox', value)}
        />
      </div>
      <FilterList {...{ cameraPackage, set }} />
    </FormSection>
  )
})
