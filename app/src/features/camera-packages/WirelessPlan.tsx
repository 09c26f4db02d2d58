/*
 * Shows and edits the videoDistribution part of a package behind a single detail field, whose
 * closed state sums up the entries. The texts come straight from the package, and an edit goes
 * through change and returns as a new prop.
 */
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'
import { DeviceSelectField, useDeviceOptions } from '@/shared/components/DeviceSelectField'
import type { CameraPackage, VideoDistribution } from '@/types'
import { DetailField } from './DetailField'

interface WirelessPlanProps {
  cameraPackage: CameraPackage
  change: (key: string, update: (before: CameraPackage) => CameraPackage) => void
}

/** Channel, receivers and spare transmitter of the wireless picture: the channel is what people ask for on set. */
export function WirelessPlan({ cameraPackage, change }: WirelessPlanProps) {
  const { t } = useTranslation()
  // A hook, so it has to stay above the early return further down.
  const transmitters = useDeviceOptions('video iosVideo')
  const { channel = '', receivers, backup = '' } = cameraPackage.videoDistribution ?? {}
  // Receivers stored in a form other than text are shown as an empty field.
  const receiverText = typeof receivers === 'string' ? receivers : ''
  // Replaces one entry and keeps its siblings, even if there was no videoDistribution yet:
  // spreading undefined adds nothing. The field name in the key keeps typing a channel and typing
  // receivers apart as undo steps.
  const set = (field: keyof VideoDistribution, value: string) =>
    change(`videoDistribution.${field}`, (before) => ({
      ...before,
      videoDistribution: { ...before.videoDistribution, [field]: value },
    }))
  // Blank parts drop out: channel " 5 ", no receivers and backup "TX" read "Channel 5, TX".
  const summary = [
    channel.trim() && t('cameraPackage.wireless.on', 'Channel {channel}', { channel: channel.trim() }),
    receiverText.trim(),
    backup,
  ]
    .filter(Boolean)
    .join(', ')
  // Entries keep the field visible after the transmitter is removed, so they can still be read and
  // cleared.
  if (!cameraPackage.wirelessTransmitter && !summary) return null
  return (
    <DetailField
      className="wireless-plan"
      label={t('cameraPackage.wireless.title', 'Channel, receivers')}
      summary={summary}
    >
      <TextField
        label={t('cameraPackage.wireless.channel', 'Channel')}
        autoComplete="off"
        value={channel}
        onChange={(text) => set('channel', text)}
      />
      <TextField
        label={t('cameraPackage.wireless.receivers', 'Receivers')}
        placeholder={t('cameraPackage.wireless.receiversExample', 'Director, focus, script')}
        autoComplete="off"
        value={receiverText}
        onChange={(text) => set('receivers', text)}
      />
      <DeviceSelectField
        label={t('cameraPackage.wireless.backup', 'Backup transmitter')}
        value={backup}
        noneLabel={t('cameraPackage.none', 'None')}
        options={transmitters}
        onChange={(name) => set('backup', name)}
      />
    </DetailField>
  )
}
