/*
 * Edits one logic block: the gear it yields, the device sources it counts with a multiplier for
 * each, and the divisor with its rounding. The component keeps no state. Each edit builds a new
 * block from the current `block` prop and hands it to `onChange`, so the parent has to render the
 * result before the next edit can build on it. Sources are told apart by the text that `keyOf`
 * makes of them, which serves as React key, as select value and in the search for sources that are
 * still free.
 */
import { Plus, Trash2 } from 'lucide-react'
import {
  collectionLabel,
  filterPresetLabel,
  filterPresets,
  type LogicBlock,
  type LogicSource,
  logicCollections,
} from '@/data/auto-gear'
import { gearListPlaceOf } from '@/data/devices'
import { type Translate, useTranslation } from '@/i18n'
import { IconButton, type Option, Select, Stepper, TypeaheadInput } from '@/shared/components'
import type { useNewRows } from '@/shared/hooks/projects/useNewRows'
import { CategoryField } from './CategoryField'

interface LogicBlockFieldsProps {
  block: LogicBlock
  /**
   * Gets the typed gear name; a suggestion carries a name and may carry the device, from which the
   * category is then taken.
   */
  suggest: ReturnType<typeof useNewRows>['find']
  onChange: (block: LogicBlock) => void
  /**
   * Drops the whole block. A single source is taken out through `onChange` instead.
   */
  onRemove: () => void
}

/**
 * Leaves the multiplier out, so a source counted three times equals the same source counted once,
 * and a step of the multiplier keeps the React key of the row. The array fixes the order of the
 * parts: a source without a filter in collection "x" becomes ["x",null].
 */
const keyOf = ({ collection, filter }: LogicSource): string =>
  JSON.stringify([collection, filter ? [filter.property, filter.value] : null])

/** Whole collections, and what the presets pick out of them. */
const allSources: readonly { source: LogicSource; presetId?: string }[] = logicCollections.flatMap(
  (collection) => [
    { source: { collection } },
    ...(filterPresets[collection] ?? []).map(({ id, filter }) => ({
      source: { collection, filter },
      presetId: id,
    })),
  ],
)

/**
 * A preset has its own label; without a preset id the name of the collection stands for the
 * source.
 */
const labelOf = (t: Translate, { collection }: LogicSource, presetId?: string) =>
  presetId ? filterPresetLabel(t, collection, presetId) : collectionLabel(t, collection)

/** "3 for each small monitor, divided by 4": a quantity that follows from the project's devices. */
export function LogicBlockFields({ block, suggest, onChange, onRemove }: LogicBlockFieldsProps) {
  const { t } = useTranslation()
  // The defaults serve the display: a block without divisor or rounding shows 1 and "ceil", but
  // gets these fields only once the user changes them.
  const { sources, divisor = 1, rounding = 'ceil', target } = block
  // A target of another kind than "fixed" has no name of its own here, so its fallback name is
  // shown, or an empty text if that is absent too.
  const name = (target.kind === 'fixed' ? target.name : target.fallbackName) ?? ''
  // Any edit of name or category makes the target a fixed one. `fields` is spread last and so
  // overrides the values carried over: a new category for a target of another kind keeps its
  // fallback name as the fixed name, while its other fields are dropped.
  const setTarget = (fields: { name?: string; category?: string }) =>
    onChange({
      ...block,
      target: { kind: 'fixed', name, category: target.category ?? '', ...fields },
    })
  // `with` copies the array, so the sources in the prop stay unchanged and the parent receives a
  // new list.
  const setSource = (place: number, source: LogicSource) =>
    onChange({ ...block, sources: sources.with(place, source) })
  // Builds the entries for one row. A source that matches none of the known ones is put first,
  // under its collection's label with an asterisk, because the select would otherwise have no
  // entry for its current value. The caller then takes out the sources that other rows already
  // count, but keeps the row's own.
  const options = (source: LogicSource): Option[] => {
    const known = allSources.map((entry) => ({
      value: keyOf(entry.source),
      label: labelOf(t, entry.source, entry.presetId),
    }))
    const own = keyOf(source)
    // A condition that came with a file stays until another source is chosen.
    return known.some(({ value }) => value === own)
      ? known
      : [{ value: own, label: `${collectionLabel(t, source.collection)} *` }, ...known]
  }
  return (
    <li className="counted">
      <div className="line">
        <TypeaheadInput
          className="name"
          aria-label={t('autoGear.editor.gear', 'Gear')}
          placeholder={t('autoGear.editor.gear', 'Gear')}
          value={name}
          onChange={(text) => setTarget({ name: text })}
          suggestions={suggest(name)}
          onSelect={({ name: chosen, device }) =>
            setTarget({ name: chosen, ...(device && { category: gearListPlaceOf(device).name }) })
          }
        />
        <CategoryField value={target.category ?? ''} onChange={(category) => setTarget({ category })} />
        <IconButton
          data-edits
          icon={Trash2}
          className="remove"
          label={t('autoGear.editor.removeGear', 'Remove {name}', { name })}
          onClick={onRemove}
        />
      </div>
      {sources.map((source, place) => (
        <div key={keyOf(source)} className="line">
          <Stepper
            aria-label={t('autoGear.editor.each', 'For each')}
            value={source.multiplier ?? 1}
            onChange={(multiplier) => setSource(place, { ...source, multiplier })}
          />
          <span className="muted">{t('autoGear.editor.forEach', 'for each of')}</span>
          <Select
            className="source"
            aria-label={t('autoGear.editor.source', 'Counted devices')}
            value={keyOf(source)}
            onChange={(key) => {
              // The select yields just the key, so the source has to be looked up again. The key
              // of a source outside the known ones finds nothing, and the block stays as it is.
              const chosen = allSources.find((entry) => keyOf(entry.source) === key)
              // The entries of `allSources` have no multiplier, so the row's own is carried over:
              // "3 for each" stays 3 when the counted devices change.
              if (chosen) setSource(place, { ...chosen.source, multiplier: source.multiplier })
            }}
            options={options(source).filter(
              ({ value }) => value === keyOf(source) || !sources.some((other) => keyOf(other) === value),
            )}
          />
          {sources.length > 1 && (
            <IconButton
              data-edits
              icon={Trash2}
              label={t('autoGear.editor.removeSource', 'Do not count these')}
              onClick={() => onChange({ ...block, sources: sources.toSpliced(place, 1) })}
            />
          )}
          {place === sources.length - 1 && sources.length < allSources.length && (
            <IconButton
              data-edits
              icon={Plus}
              label={t('autoGear.editor.addSource', 'Count other devices too')}
              onClick={() => {
                // Takes the first known source that no row counts yet. Two rows with the same
                // source would share a React key, and the select of each would hide what the other
                // one has.
                const free = allSources.find(
                  (entry) => !sources.some((other) => keyOf(other) === keyOf(entry.source)),
                )
                // The multiplier is written out as 1 here, whereas a source without one is merely
                // shown as 1.
                if (free) onChange({ ...block, sources: [...sources, { ...free.source, multiplier: 1 }] })
              }}
            />
          )}
        </div>
      ))}
      <div className="line">
        <span className="muted">{t('autoGear.editor.dividedBy', 'divided by')}</span>
        <Stepper
          aria-label={t('autoGear.editor.divisor', 'Divisor')}
          value={divisor}
          onChange={(next) => onChange({ ...block, divisor: next })}
        />
        {divisor > 1 && (
          <Select
            className="source"
            aria-label={t('autoGear.editor.rounding', 'Rounding')}
            value={rounding}
            onChange={(next) => onChange({ ...block, rounding: next })}
            options={[
              { value: 'ceil', label: t('autoGear.editor.up', 'rounded up') },
              { value: 'floor', label: t('autoGear.editor.down', 'rounded down') },
              { value: 'round', label: t('autoGear.editor.nearest', 'rounded') },
            ]}
          />
        )}
      </div>
    </li>
  )
}
