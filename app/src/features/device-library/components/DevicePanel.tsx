import { useTranslation } from '@/i18n'
import { Button, Skeleton } from '@/shared/components'
import { DetailPanel } from '@/shared/components/ListPage'
import { DeviceDetail, type DeviceDetailProps } from './DeviceDetail'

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
  return (
    <DetailPanel
      label={device?.name ?? t('library.details', 'Details')}
      entryId={device?.id}
      takesFocus={takesFocus}
      onClose={detail.onClose}
    >
      {device ? (
        <DeviceDetail device={device} {...detail} />
      ) : (
        <MissingDevice isLoading={isLoading} onClose={detail.onClose} />
      )}
    </DetailPanel>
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
