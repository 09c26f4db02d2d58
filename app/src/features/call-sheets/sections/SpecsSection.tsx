/*
 * Connects the editor for technical specs to the sheet's overrides. Shown values are the effective
 * ones, edits are stored as overrides, and a reset removes the override again.
 */
import { effectiveTechSpecs } from '@/data/call-sheets'
import type { CallSheetTechSpecs as TechSpecs } from '@/data/records/project-sections/callSheets'
import { CallSheetTechSpecs } from '../drift/CallSheetTechSpecs'
import { useCallSheetDrift } from '../drift/useCallSheetDrift'
import type { SectionProps } from './sectionProps'

/**
 * Turns "techSpecs.lenses" into "lenses". The prefix is cut by length and not checked, so callers
 * must pass a path that begins with it.
 */
const fieldOf = (path: string) => path.slice('techSpecs.'.length) as keyof TechSpecs

export function SpecsSection({ sheet, editSheet, live }: SectionProps) {
  const { techSpecs: drift } = useCallSheetDrift({ snapshot: sheet.snapshot, liveData: live })
  const own = sheet.overrides?.techSpecs ?? {}
  // All writes pass through here and keep the other overrides. Lenses are typed as one text and
  // stored as a list: "35, 50" becomes ["35", "50"]. Just the start of each part is trimmed, so a
  // space typed at the end survives until the next letter.
  const write = (change: (specs: Partial<TechSpecs>) => Partial<TechSpecs>, field?: string) =>
    editSheet(
      (current) => ({
        ...current,
        overrides: { ...current.overrides, techSpecs: change(current.overrides?.techSpecs ?? {}) },
      }),
      { field },
    )
  return (
    <CallSheetTechSpecs
      techSpecs={effectiveTechSpecs(sheet)}
      hasOverride={(path) => fieldOf(path) in own}
      getDriftForField={(path) => drift[fieldOf(path)]}
      onReset={(path) =>
        write((specs) => {
          // The key itself has to go, because hasOverride tests for its presence; a key holding
          // undefined would still count as an override.
          const { [fieldOf(path)]: _, ...others } = specs
          return others
        })
      }
      onChange={(field, value) =>
        write(
          (specs) => ({
            ...specs,
            [field]: field === 'lenses' ? value.split(',').map((lens) => lens.trimStart()) : value,
          }),
          `techSpecs.${field}`,
        )
      }
    />
  )
}
