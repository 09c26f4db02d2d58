import { useState } from 'react'
import { type Faults, useDraft } from './useDraft'

interface BulkDraftOptions<Values> {
  /** What keeps the ticked fields from being saved. */
  check?: (fields: Partial<Values>) => Faults<Values>
  /** Saves the ticked fields, and gets nothing else. */
  save: (fields: Partial<Values>) => void
}

/** A form for several records at once: only what is ticked is written to them. */
export function useBulkDraft<Values extends object>(
  nothing: Values,
  { check, save }: BulkDraftOptions<Values>,
) {
  type Field = keyof Values
  type Whole = Values & { applied: readonly Field[] }
  const [start] = useState(() => ({ ...nothing, applied: [] }) as Whole)
  const ticked = (whole: Whole) =>
    Object.fromEntries(whole.applied.map((field) => [field, whole[field]])) as Partial<Values>
  const form = useDraft<Whole>(start, {
    name: null,
    check: (whole) => (check?.(ticked(whole)) ?? {}) as Faults<Whole>,
    save: (_, whole) => save(ticked(whole)),
  })
  const { applied } = form.values
  const tick = (field: Field, isApplied: boolean, value?: Partial<Values>) =>
    form.set(({ applied: before }) => {
      const others = before.filter((other) => other !== field)
      return { ...value, applied: isApplied ? [...others, field] : others } as Partial<Whole>
    })
  return {
    form,
    isEmpty: !applied.length,
    /** Props for the `BulkField` around a field. */
    tickOf: (field: Field) => ({
      isApplied: applied.includes(field),
      onApply: (isApplied: boolean) => tick(field, isApplied),
    }),
    /** Props for the field itself. Whoever fills it wants it written, so this ticks it. */
    field: <Name extends Field>(name: Name) => ({
      ...form.field(name),
      value: form.values[name] as Values[Name],
      onChange: (value: Values[Name]) => tick(name, true, { [name]: value } as unknown as Partial<Values>),
    }),
  }
}
