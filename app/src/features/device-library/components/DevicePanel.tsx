import { type KeyboardEvent, useEffect, useRef } from 'react'
import { useTranslation } from '@/i18n'
import { Button, Modal, Skeleton } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { DeviceDetail, type DeviceDetailProps } from './DeviceDetail'
import './DevicePanel.css'

interface DevicePanelProps extends Omit<DeviceDetailProps, 'device'> {
  /** Undefined when the address names none that the library has. */
  device: DeviceDetailProps['device'] | undefined
  isLoading: boolean
  /** The panel beside the list gets the focus, as drawers and sheets do anyway. */
  takesFocus: boolean
}

/** The open device: beside the list, on tablets a drawer, on phones a sheet. */
export function DevicePanel({ device, isLoading, takesFocus, ...detail }: DevicePanelProps) {
  const { t } = useTranslation()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const isPhone = useMediaQuery('(max-width: 767px)')
  const label = device?.name ?? t('library.details', 'Details')
  const content = device ? (
    <DeviceDetail device={device} {...detail} />
  ) : (
    <MissingDevice isLoading={isLoading} onClose={detail.onClose} />
  )
  const panel = useRef<HTMLElement>(null)
  const id = device?.id
  useEffect(() => {
    if (takesFocus && id) panel.current?.focus({ preventScroll: true })
  }, [takesFocus, id])
  const handleKey = ({ key, target, currentTarget, defaultPrevented }: KeyboardEvent) => {
    // Keys of an open menu arrive here as well.
    if (key === 'Escape' && !defaultPrevented && currentTarget.contains(target as Node)) detail.onClose()
  }
  return isWide ? (
    <aside ref={panel} tabIndex={-1} className="panel ui-card" aria-label={label} onKeyDown={handleKey}>
      {content}
    </aside>
  ) : (
    <Modal
      isOpen
      onClose={detail.onClose}
      place={isPhone ? 'bottom' : 'right'}
      label={label}
      className="device-sheet"
    >
      {content}
    </Modal>
  )
}

function MissingDevice({ isLoading, onClose }: { isLoading: boolean; onClose: () => void }) {
  const { t } = useTranslation()
  if (isLoading) return <Skeleton lines={6} />
  return (
    <div className="missing">
      <p>{t('library.missing', 'This device is no longer in the library.')}</p>
      <Button onClick={onClose}>{t('ui.close', 'Close')}</Button>
    </div>
  )
}
