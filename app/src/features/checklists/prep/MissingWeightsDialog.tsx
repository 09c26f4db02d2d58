/*
 * Collects the gear rows without a weight, shows rows of the same name as one field and writes
 * each weight entered back to all the rows it stands for. listUnweighed makes both halves of this:
 * the groups to show, and firstIds, which leads from each row to the one whose id names the field.
 * The draft is keyed by those first ids, and saving goes through the same map to find the weight
 * for a row.
 */
import { useState } from 'react'
import { findProject, updateProject } from '@/core/projects'
import { categoryDisplayName, computeWeightCoverage } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { FormDialog } from '@/shared/components'
import { WeightField } from '@/shared/components/WeightField'
import { useLibraryDevices } from '@/shared/hooks/device/useLibraryDevices'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { formatQuantity } from '@/shared/utils/quantity'
import { nameKey } from '@/shared/utils/shape'
import type { GearItem, LibraryItem, Project } from '@/types'
import './MissingWeightsDialog.css'

/**
 * The draft starts without weights. The object lives outside the component so that useDraft is
 * given the same one at every render.
 */
const unknown: Record<string, number> = {}

/** What nobody has weighed, each thing once, and for each of its rows the id of the first. */
function listUnweighed(project: Pick<Project, 'categories'>, devices: readonly LibraryItem[]) {
  // Keyed by nameKey, so rows whose names give the same key are one thing, whatever category they
  // stand in.
  const things = new Map<string, GearItem>()
  const firstIds = new Map<string, string>()
  const { categories } = computeWeightCoverage(project, devices)
  for (const item of categories.flatMap(({ items }) => items)) {
    const known = things.get(nameKey(item.name))
    // The first row points to itself and later ones point to it. Rows a with 6 units and c with 3
    // under one name give a → a and c → a, and a single thing with id a and quantity 9.
    firstIds.set(item.id, known?.id ?? item.id)
    // Spreading the known thing keeps the id of its first row, which firstIds and the grouping
    // below rely on. Only the quantity grows.
    things.set(nameKey(item.name), known ? { ...known, quantity: known.quantity + item.quantity } : item)
  }
  const groups = categories.flatMap(({ items, ...category }) => {
    // A thing is listed in the category that holds its first row. A category with nothing but
    // repeats ends up with no things of its own, and flatMap drops it.
    const own = [...things.values()].filter(({ id }) => items.some((item) => item.id === id))
    return own.length ? { ...category, items: own } : []
  })
  return { groups, firstIds }
}

/** All gear that nobody has weighed, with a field beside it. */
export function MissingWeightsDialog({ projectId, onClose }: { projectId: string; onClose: () => void }) {
  const { t } = useTranslation()
  const { devices } = useLibraryDevices()
  // Rows that get a weight stay in the list until it closes.
  const [{ groups, firstIds }] = useState(() =>
    listUnweighed(findProject(projectId) ?? { categories: [] }, devices),
  )
  const form = useDraft<Record<string, number>>(unknown, {
    name: `weights:${projectId}`,
    // Works on the project that the updater is handed, not on the one read when the dialog opened;
    // only the map of ids dates from then.
    save: (weights) =>
      updateProject(
        projectId,
        (project): Project => ({
          ...project,
          categories: project.categories.map((category) => ({
            ...category,
            items: category.items.map((item) => {
              // A row that was not listed on opening has no first id, finds no weight here and is
              // returned as it is.
              const weight_kg = weights[firstIds.get(item.id) ?? '']
              // Zero counts as no entry. Emptying a field puts 0 into the draft, so a weight that
              // was typed and removed again is not written.
              return weight_kg ? { ...item, weight_kg } : item
            }),
          })),
        }),
        { actionDescription: t('rental.loadEstimate.undo', 'Add weights') },
      ),
  })
  return (
    <FormDialog
      form={form}
      title={t('rental.loadEstimate.addMissingWeights', 'Add missing weights')}
      description={t('rental.loadEstimate.perUnit', 'Of one unit.')}
      onClose={onClose}
    >
      {groups.map(({ id, name, items }) => (
        <fieldset key={id} className="weigh">
          <legend>{categoryDisplayName(t, name)}</legend>
          {items.map((item) => (
            <div key={item.id} className="weighed">
              <span className="grow">
                {formatQuantity(item.quantity)}× {item.name}
              </span>
              <WeightField
                aria-label={item.name}
                value={form.values[item.id]}
                onChange={(weight) => form.set({ [item.id]: weight ?? 0 })}
              />
            </div>
          ))}
        </fieldset>
      ))}
    </FormDialog>
  )
}
