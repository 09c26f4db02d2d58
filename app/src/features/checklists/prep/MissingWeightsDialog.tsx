import { useState } from 'react'
import { findProject, updateProject } from '@/core/projects'
import { computeWeightCoverage } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Button, Dialog, NumberInput } from '@/shared/components'
import { useLibraryDevices } from '@/shared/hooks/device/useLibraryDevices'
import type { Project } from '@/types'
import './MissingWeightsDialog.css'

/** Every row that nobody has weighed, with a field beside it. */
export function MissingWeightsDialog({ projectId, onClose }: { projectId: string; onClose: () => void }) {
  const { t } = useTranslation()
  const { devices } = useLibraryDevices()
  // Rows that get a weight stay in the list until it closes.
  const [{ categories }] = useState(() =>
    computeWeightCoverage(findProject(projectId) ?? { categories: [] }, devices),
  )
  const [weights, setWeights] = useState<ReadonlyMap<string, number>>(new Map())
  const save = () => {
    if (weights.size)
      updateProject(
        projectId,
        (project): Project => ({
          ...project,
          categories: project.categories.map((category) => ({
            ...category,
            items: category.items.map((item) => {
              const weight_kg = weights.get(item.id)
              return weight_kg === undefined ? item : { ...item, weight_kg }
            }),
          })),
        }),
        { actionDescription: t('rental.loadEstimate.undo', 'Add weights') },
      )
    onClose()
  }
  return (
    <Dialog
      isOpen
      title={t('rental.loadEstimate.addMissingWeights', 'Add missing weights')}
      description={t('rental.loadEstimate.perUnit', 'Kilograms for one unit.')}
      onClose={onClose}
      onSubmit={save}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button variant="primary" type="submit">
            {t('rental.loadEstimate.save', 'Save')}
          </Button>
        </>
      }
    >
      {categories.map(({ id, name, items }) => (
        <fieldset key={id} className="weigh">
          <legend>{name}</legend>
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
                  value={weights.get(item.id)}
                  onChange={({ target }) => {
                    const weight = Number(target.value)
                    const next = new Map(weights)
                    if (weight > 0) next.set(item.id, weight)
                    else next.delete(item.id)
                    setWeights(next)
                  }}
                />
                <span className="muted">kg</span>
              </span>
            </label>
          ))}
        </fieldset>
      ))}
    </Dialog>
  )
}
