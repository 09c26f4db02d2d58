import { useState } from 'react'
import { findProject, updateProject } from '@/core/projects'
import { categoryDisplayName, computeWeightCoverage } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { FormDialog, NumberInput } from '@/shared/components'
import { useLibraryDevices } from '@/shared/hooks/device/useLibraryDevices'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import type { Project } from '@/types'
import './MissingWeightsDialog.css'

const unknown: Record<string, number> = {}

/** Every row that nobody has weighed, with a field beside it. */
export function MissingWeightsDialog({ projectId, onClose }: { projectId: string; onClose: () => void }) {
  const { t } = useTranslation()
  const { devices } = useLibraryDevices()
  // Rows that get a weight stay in the list until it closes.
  const [{ categories }] = useState(() =>
    computeWeightCoverage(findProject(projectId) ?? { categories: [] }, devices),
  )
  const form = useDraft<Record<string, number>>(unknown, {
    name: `weights:${projectId}`,
    save: (weights) =>
      updateProject(
        projectId,
        (project): Project => ({
          ...project,
          categories: project.categories.map((category) => ({
            ...category,
            items: category.items.map((item) => {
              const weight_kg = weights[item.id]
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
      description={t('rental.loadEstimate.perUnit', 'Kilograms for one unit.')}
      onClose={onClose}
    >
      {categories.map(({ id, name, items }) => (
        <fieldset key={id} className="weigh">
          <legend>{categoryDisplayName(t, name)}</legend>
          {items.map((item) => (
            <label key={item.id} htmlFor={`weight-${item.id}`}>
              <span className="grow">
                {item.quantity}× {item.name}
              </span>
              <span className="ui-field">
                <NumberInput
                  id={`weight-${item.id}`}
                  min={0}
                  step="any"
                  inputMode="decimal"
                  value={form.values[item.id]}
                  onChange={({ target }) => form.set({ [item.id]: Math.max(0, Number(target.value)) })}
                />
                <span className="muted">kg</span>
              </span>
            </label>
          ))}
        </fieldset>
      ))}
    </FormDialog>
  )
}
