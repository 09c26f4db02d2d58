import { useRef, useState } from 'react'
import { findProject } from '@/core/projects'
import { useAppState } from '@/core/state'
import { colorForKey, gearSetToGearListRows, makeOwnerStamp } from '@/data/projects'
import type { GearSet } from '@/data/records/gearSets'
import { useTranslation } from '@/i18n'
import { Button, Dialog, Notice, TextField } from '@/shared/components'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { useNewRows } from '@/shared/hooks/projects/useNewRows'
import { showToast } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'
import type { GearItem } from '@/types'
import { useGearList } from '../gearListView'
import { findScannedGear } from './scannedGear'
import { useCodeReader } from './useCodeReader'
import './ScanDialog.css'

interface ScanDialogProps {
  categoryId: string
  onClose: () => void
}

/** Adds owned gear by its label: an item at once, a gear set after a look at its rows. */
export default function ScanDialog({ categoryId, onClose }: ScanDialogProps) {
  const { t, tPlural } = useTranslation()
  const { projectId, actions } = useGearList()
  const { user } = useAuthContext().auth
  const rows = useNewRows()
  const ownedGear = useAppState((state) => state.ownedGear)
  const gearSets = useAppState((state) => state.gearSets)
  const [code, setCode] = useState('')
  const [error, setError] = useState('')
  const [found, setFound] = useState<{ set: GearSet; rows: GearItem[] } | null>(null)
  const video = useRef<HTMLVideoElement>(null)
  const isHandled = useRef(false)

  const handleCode = (text: string) => {
    if (isHandled.current) return
    const gear = findScannedGear(text, ownedGear, gearSets)
    if (gear.kind === 'not_found' || gear.kind === 'not_shared') {
      setError(t('scanner.notFound', 'No matching item or set in this project.'))
      return
    }
    isHandled.current = true
    if (gear.kind === 'set') {
      setFound({
        set: gear.set,
        rows: gearSetToGearListRows(gear.set, ownedGear, {
          makeId: generateId,
          colorFor: colorForKey,
          ownedSourceLabel: t('provider.owned', 'Owned'),
          ownerStamp: makeOwnerStamp(user?.uid, user?.displayName),
        }),
      })
      return
    }
    const row = rows.fromOwnedGear(gear.item)
    actions.add(categoryId, [row])
    showToast({ type: 'success', message: t('scanner.added', '{name} added', { name: row.name }) })
    onClose()
  }
  const state = useCodeReader(video, handleCode)
  const isOnList = ({ id }: GearSet) => {
    const project = findProject(projectId)
    return [...(project?.categories ?? []), ...(project?.temporaryGear ?? [])].some(({ items }) =>
      items.some(({ _gearSetId }) => _gearSetId === id),
    )
  }

  if (found)
    return (
      <Dialog
        isOpen
        onClose={onClose}
        title={t('scanner.addSet', 'Add {name}', { name: found.set.name })}
        onSubmit={() => {
          actions.add(categoryId, found.rows)
          showToast({
            type: 'success',
            message: t('scanner.added', '{name} added', { name: found.set.name }),
          })
          onClose()
        }}
        actions={
          <>
            <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
            <Button variant="primary" type="submit" disabled={!found.rows.length}>
              {tPlural('scanner.addRows', found.rows.length, {
                one: 'Add {count} item',
                other: 'Add {count} items',
              })}
            </Button>
          </>
        }
      >
        {isOnList(found.set) && (
          <Notice tone="warning">
            {t('scanner.onList', '{name} is already on this list.', { name: found.set.name })}
          </Notice>
        )}
        <ul>
          {found.rows.map(({ id, name, quantity }) => (
            <li key={id}>
              <b>{quantity}×</b> {name}
            </li>
          ))}
        </ul>
      </Dialog>
    )
  return (
    <Dialog
      isOpen
      onClose={onClose}
      title={t('scanner.scanToAdd', 'Scan QR to add')}
      onSubmit={() => handleCode(code)}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button variant="primary" type="submit" disabled={!code.trim()}>
            {t('gearList.addItem', 'Add item')}
          </Button>
        </>
      }
    >
      {state === 'unsupported' || state === 'refused' ? (
        <p className="secondary">
          {state === 'refused'
            ? t(
                'scanner.refused',
                'The camera is not available. Allow it in the browser, or type the number.',
              )
            : t('scanner.unsupported', 'This browser reads no codes. Type the serial number on the label.')}
        </p>
      ) : (
        <video ref={video} muted playsInline className="scan-video" />
      )}
      <TextField
        label={t('scanner.serial', 'Serial number')}
        value={code}
        error={error}
        onChange={(text) => {
          setCode(text)
          setError('')
        }}
      />
    </Dialog>
  )
}
