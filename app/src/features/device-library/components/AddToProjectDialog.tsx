import { useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { updateProject } from '@/core/projects'
import { useAppState } from '@/core/state'
import { gearListPlaceOf } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { Button, Combobox, Dialog, Stepper } from '@/shared/components'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { useRecentProjects } from '@/shared/hooks/projects/useRecentProjects'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { showToast } from '@/shared/services/showToast'
import { categoryDisplayName } from '@/shared/utils/project/categoryNames'
import type { LibraryItem } from '@/types'
import { withDevices } from '../logic/gearListCategory'

interface AddToProjectDialogProps {
  devices: readonly LibraryItem[]
  onClose: () => void
}

export function AddToProjectDialog({ devices, onClose }: AddToProjectDialogProps) {
  const { t, tPlural } = useTranslation()
  const navigate = useNavigate()
  const { user } = useAuthContext().auth
  const projects = useAppState((state) => state.projects)
  const open = projects.filter(({ archived, deletedAt }) => !archived && !deletedAt)
  const { recentProjects } = useRecentProjects(open, user && { id: user.uid, email: user.email })
  const ordered = [...new Set([...recentProjects, ...open])]
  const [projectId, setProjectId] = useState<string | null>(ordered[0]?.id ?? null)
  const [quantity, setQuantity] = useState(1)
  const isCoarse = useMediaQuery('(pointer: coarse)')
  const action = useRef<HTMLButtonElement>(null)
  const [first] = devices
  const places = [...new Set(devices.map((device) => categoryDisplayName(t, gearListPlaceOf(device).name)))]

  const add = () => {
    const project = open.find(({ id }) => id === projectId)
    if (!project) return
    const actionDescription = tPlural(
      'library.project.action',
      devices.length,
      {
        one: 'Add {name}',
        other: 'Add {count} devices',
      },
      { name: first?.name ?? '' },
    )
    updateProject(project.id, (current) => withDevices(current, devices, quantity), { actionDescription })
    showToast({
      type: 'success',
      message: t('library.project.added', 'Added to {project}', { project: project.name }),
      action: {
        label: t('library.project.open', 'Show'),
        onClick: () => void navigate(`/project/${project.id}?tab=gear-list`),
      },
    })
    onClose()
  }
  return (
    <Dialog
      isOpen
      onClose={onClose}
      width={440}
      // Mostly the newest project is meant; its field would bring up a phone's keyboard.
      initialFocus={isCoarse && projectId ? action : undefined}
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
          <Button ref={action} variant="primary" type="submit" disabled={!projectId}>
            {t('library.project.add', 'Add')}
          </Button>
        </>
      }
    >
      {ordered.length === 0 ? (
        <p className="secondary">
          {t('library.project.none', 'There is no project yet. Create one on the dashboard.')}
        </p>
      ) : (
        <>
          <Combobox
            required
            label={t('library.project.label', 'Project')}
            value={projectId}
            onChange={setProjectId}
            options={ordered.map(({ id, name, client }) => ({ value: id, label: name, detail: client }))}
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
