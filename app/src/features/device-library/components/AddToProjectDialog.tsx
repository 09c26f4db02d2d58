/*
 * Asks for a project and a quantity and passes both, with the devices, to useAddToProject. That
 * hook also supplies the projects to choose from; when it has none, a hint takes the place of the
 * fields and the Add button stays disabled. Confirming adds first and closes right after, without
 * waiting for a result.
 */
import { useState } from 'react'
import { gearListPlaceOf } from '@/data/devices'
import { categoryDisplayName } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Button, Combobox, Dialog, Stepper } from '@/shared/components'
import type { LibraryItem } from '@/types'
import { useAddToProject } from '../hooks/useAddToProject'

interface AddToProjectDialogProps {
  devices: readonly LibraryItem[]
  onClose: () => void
}

export function AddToProjectDialog({ devices, onClose }: AddToProjectDialogProps) {
  const { t, tPlural } = useTranslation()
  const { projects, addToProject } = useAddToProject()
  // The first project is chosen from the start, and null stands for having none. The initial value
  // counts only for the first render, so a list that changes later does not move the choice.
  const [projectId, setProjectId] = useState<string | null>(projects[0]?.id ?? null)
  const [quantity, setQuantity] = useState(1)
  const [first] = devices
  // Several devices can go to the same category, and the set names it once: two cameras and a
  // tripod give two places, not three. They are compared by the name shown.
  const places = [...new Set(devices.map((device) => categoryDisplayName(t, gearListPlaceOf(device).name)))]

  const add = () => {
    // There is one quantity for the whole choice, not one for each device.
    addToProject(projectId, devices, quantity)
    onClose()
  }
  return (
    <Dialog
      isOpen
      onClose={onClose}
      width={440}
      // Mostly the newest project is meant.
      keepsKeyboardClosed={projectId !== null}
      title={t('library.addToProject', 'Add to project')}
      description={
        devices.length === 1
          ? first?.name
          : tPlural('library.project.count', devices.length, {
              one: '{count} device',
              other: '{count} devices',
            })
      }
      onSubmit={add}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button variant="primary" type="submit" disabled={!projectId}>
            {t('library.project.add', 'Add')}
          </Button>
        </>
      }
    >
      {projects.length === 0 ? (
        <p className="secondary">
          {t('library.project.none', 'There is no project that you can change. Create one on the dashboard.')}
        </p>
      ) : (
        <>
          <Combobox
            required
            label={t('library.project.label', 'Project')}
            value={projectId}
            onChange={setProjectId}
            options={projects.map(({ id, name, client }) => ({
              value: id,
              label: name || t('project.untitled', 'Untitled project'),
              detail: client,
            }))}
          />
          <Stepper
            label={t('library.project.quantity', 'Quantity')}
            value={quantity}
            max={999}
            onChange={setQuantity}
            hint={t('library.project.place', 'Goes to {categories}', { categories: places.join(', ') })}
          />
        </>
      )}
    </Dialog>
  )
}
