import { attributeLabel } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { Dialog, Table } from '@/shared/components'
import { useWholeAttributeText } from '@/shared/hooks/device/useAttributeText'
import type { LibraryItem } from '@/types'
import { keyFactsOf } from '../logic/deviceFacts'

/** Devices side by side, attribute by attribute. */
export function CompareDialog({
  devices,
  onClose,
}: {
  devices: readonly LibraryItem[]
  onClose: () => void
}) {
  const { t } = useTranslation()
  const attributeText = useWholeAttributeText()
  // Facts that decide between the devices come first.
  const all = [...devices.flatMap(keyFactsOf), ...devices.flatMap((device) => device.attributes ?? [])]
  const attributes = new Map(all.map((attribute) => [attribute.name, attribute]))
  const rows = [...attributes.values()].map((attribute) => {
    const texts = devices.map((device) =>
      attributeText(
        device.attributes?.findLast(({ name, value }) => name === attribute.name && value !== ''),
      ),
    )
    return { id: attribute.name, label: attributeLabel(t, attribute), texts }
  })
  return (
    <Dialog
      isOpen
      onClose={onClose}
      width={320 + devices.length * 180}
      title={t('library.compare.title', 'Compare devices')}
    >
      <Table
        label={t('library.compare.title', 'Compare devices')}
        rows={rows}
        columns={[
          {
            id: 'attribute',
            label: t('library.compare.attribute', 'Attribute'),
            render: ({ label }) => <span className="secondary">{label}</span>,
          },
          ...devices.map(({ id, name }, index) => ({
            id,
            label: name,
            // What is the same everywhere decides nothing.
            render: ({ texts }: (typeof rows)[number]) =>
              new Set(texts).size === 1 ? (
                <span className="muted">{texts[index]}</span>
              ) : (
                <b>{texts[index]}</b>
              ),
          })),
        ]}
      />
    </Dialog>
  )
}
