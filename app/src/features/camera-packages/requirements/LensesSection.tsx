/*
 * Collects the lenses of a project in two ways that end in the same list: maker, series and then
 * single lenses, or a search by name. The chosen maker and series are stored with the requirements
 * and only narrow what step 3 offers; they do not remove lenses already chosen. The section's
 * edits of the list run through changeList, as do those of the rows below. LensSearch holds
 * nothing but the typed text and hands a finished name up.
 */
import { memo, useCallback, useMemo, useState } from 'react'
import { catalogLenses, findMeantLens, newLens, withLenses } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Field, TypeaheadInput } from '@/shared/components'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { rankMatches } from '@/shared/utils/searchUtils'
import type { DatePeriod, LensRequirements } from '@/types'
import type { ProjectCamera } from './controls/CameraToggles'
import { ChoiceGroup } from './controls/ChoiceGroup'
import { ChoiceSelect } from './controls/ChoiceSelect'
import { FormSection } from './controls/FormSection'
import { LensList } from './LensList'
import { LensManufacturerSelect } from './LensManufacturerSelect'
import type { ChangeLenses } from './LensRow'
import './LensesSection.css'

interface LensesSectionProps {
  lenses: LensRequirements
  cameras: readonly ProjectCamera[]
  shootingPeriods: readonly DatePeriod[] | undefined
  /**
   * The update gets the current requirements and may return the same object to say that nothing
   * changed, as picking the maker or series that is already set does.
   */
  change: (key: string, update: (lenses: LensRequirements) => LensRequirements) => void
}

/** Whole series step by step, or any lens by its name. */
export const LensesSection = memo(function LensesSection({
  lenses,
  cameras,
  shootingPeriods,
  change,
}: LensesSectionProps) {
  const { t, tPlural } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const { manufacturer, series, selectedLenses = [] } = lenses
  // Feeds both the series options and step 3. Picking another maker also empties the stored
  // series, because a series of the old maker would match nothing in this list.
  const ofMaker = useMemo(
    () => catalogLenses(deviceCatalog).filter(({ maker }) => maker === manufacturer),
    [deviceCatalog, manufacturer],
  )
  const ofSeries = ofMaker.filter((lens) => lens.series === series)
  const chosenNames = selectedLenses.map(({ name = '' }) => name)
  // Lets callers work on the bare list while withLenses puts the result back into the
  // requirements. The function stays the same as long as change does, so it gives memoised
  // children no reason to render again.
  const changeList = useCallback<ChangeLenses>(
    (update) => change('lenses.selectedLenses', (before) => withLenses(before, update)),
    [change],
  )
  // Names are the full choice within the shown series, not just the lens that was clicked. With A,
  // B and C in the series, a list of A, B and X and the names B and C, A goes, B and X stay and C
  // is added: B, X, C.
  const chooseOfSeries = (names: readonly string[]) =>
    changeList((list) => {
      const offered = new Set(ofSeries.map(({ name }) => name))
      // A lens goes only if this series offers it and it is no longer ticked. Lenses of other
      // series and those typed by hand are not on offer here, so they must pass untouched.
      const kept = list.filter(({ name = '' }) => !offered.has(name) || names.includes(name))
      // Only names that are not in the list yet get a new entry. Making one for a lens already
      // chosen would list it twice, and the kept entry is the one that carries its dates and
      // cameras.
      const added = names.filter((name) => !list.some((lens) => lens.name === name))
      return [...kept, ...added.map((name) => newLens(deviceCatalog, name))]
    })
  return (
    <FormSection
      name="lenses"
      title={t('project.requirements.lenses.title', 'Lenses')}
      summary={[
        selectedLenses.length > 0 &&
          tPlural('project.requirements.lenses.count', selectedLenses.length, {
            one: '{count} lens',
            other: '{count} lenses',
          }),
      ]}
    >
      <div className="req-fields lens-choice">
        <LensSearch
          onAdd={(name) =>
            changeList((list) =>
              list.some((lens) => lens.name === name) ? list : [...list, newLens(deviceCatalog, name)],
            )
          }
        />
        <LensManufacturerSelect
          value={manufacturer}
          onChange={(maker) =>
            change('lenses.manufacturer', (before) =>
              maker === before.manufacturer ? before : { ...before, manufacturer: maker, series: '' },
            )
          }
        />
        <ChoiceSelect
          label={t('project.requirements.lenses.step2', 'Step 2: Select series')}
          none={t('project.requirements.lenses.chooseSeries', 'Choose a series')}
          options={[...new Set(ofMaker.map((lens) => lens.series))]}
          value={series}
          onChange={(next) =>
            change('lenses.series', (before) =>
              next === before.series ? before : { ...before, series: next },
            )
          }
        />
      </div>
      {ofSeries.length > 0 && (
        <div className="req-series">
          <ChoiceGroup
            label={t('project.requirements.lenses.step3', 'Step 3: Select lenses')}
            options={ofSeries.map(({ name, focalLength }) => ({ value: name, label: focalLength || name }))}
            value={ofSeries.map(({ name }) => name).filter((name) => chosenNames.includes(name))}
            onChange={chooseOfSeries}
          />
          {ofSeries.length > 1 && ofSeries.some(({ name }) => !chosenNames.includes(name)) && (
            <button
              data-edits
              type="button"
              className="ui-button link"
              onClick={() => chooseOfSeries(ofSeries.map(({ name }) => name))}
            >
              {t('project.requirements.lenses.wholeSeries', 'Whole series ({count})', {
                count: ofSeries.length,
              })}
            </button>
          )}
        </div>
      )}
      <LensList lenses={lenses} cameras={cameras} shootingPeriods={shootingPeriods} change={changeList} />
    </FormSection>
  )
})

/** Adds a lens by name, also one that the catalogue does not know. */
function LensSearch({ onAdd }: { onAdd: (name: string) => void }) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const [text, setText] = useState('')
  // The list of suggestions and the flag come from one calculation, so the flag always speaks of
  // the first entry of this very list.
  const { fitting, isFirstMeant } = useMemo(() => {
    // Blank text, also spaces alone, suggests nothing and skips the search.
    if (!text.trim()) return { fitting: [], isFirstMeant: false }
    const meant = findMeantLens(deviceCatalog, text)
    const found = rankMatches(catalogLenses(deviceCatalog), text, ({ name }) => [name])
    // The meant lens is put in front below, so it is taken out here to keep it from showing twice.
    // The comparison is by object and not by name.
    const others = found.filter((lens) => lens !== meant)
    // The limit counts the meant lens too: with one meant lens and twelve others, it and the first
    // seven others are shown. Without a meant lens the ranking alone sets the order.
    return { fitting: (meant ? [meant, ...others] : others).slice(0, 8), isFirstMeant: !!meant }
  }, [deviceCatalog, text])
  // Serves a picked suggestion as well as submitted text. Spaces around the name are cut, and a
  // blank name adds nothing, but the field is emptied in either case. The section then ignores a
  // name that is already in its list, by exact comparison, so another spelling or case counts as
  // another lens.
  const add = (name: string) => {
    if (name.trim()) onAdd(name.trim())
    setText('')
  }
  const label = t('project.requirements.lenses.byName', 'Add a lens by name')
  return (
    <Field label={label} className="is-wide">
      {(control) => (
        <TypeaheadInput
          {...control}
          aria-label={label}
          placeholder={t('project.requirements.lenses.name', 'Name of the lens')}
          value={text}
          onChange={setText}
          suggestions={fitting.map(({ name, mount }) => ({ id: name, name, detail: mount }))}
          isFirstMeant={isFirstMeant}
          asTyped={t('gearList.add.asTyped', 'Add “{name}”', { name: text.trim() })}
          onSelect={({ name }) => add(name)}
          onSubmit={add}
        />
      )}
    </Field>
  )
}
