/*
 * Shows one version of a sheet with its purpose, status and date, its drawing, its marks and any
 * review notes. The drawing and the list get no callbacks, so nothing can be changed here. Without
 * a version, a short line takes the place of all this under the label.
 */
import { purposeLabel, type SheetDiagram, sheetStatusLabel } from '@/data/owned-gear'
import type { ScratchSheetVersion } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { usePictureAddress } from '@/shared/hooks/storage/usePictureAddress'
import { formatDate } from '@/shared/utils/dates'
import { MarkList } from './MarkList'
import { SheetDrawing } from './SheetDrawing'

interface VersionColumnProps {
  label: string
  version: ScratchSheetVersion | undefined
  diagram: SheetDiagram
  mount: string
}

/** One sheet of a comparison, to be read. */
export function VersionColumn({ label, version, diagram, mount }: VersionColumnProps) {
  const { t } = useTranslation()
  // Called before the check for a version, since hooks must run on every render. A data URL held
  // in the version itself wins; this address is used when that is null or undefined.
  const { url } = usePictureAddress(version?.mergedScanUrl)
  return (
    <section>
      <h3>{label}</h3>
      {version ? (
        <>
          <p className="secondary">
            {[
              purposeLabel(t, version.purpose),
              sheetStatusLabel(t, version.status),
              formatDate(version.createdAt),
            ].join(' · ')}
          </p>
          <SheetDrawing
            diagram={diagram}
            mount={mount}
            markers={version.markers}
            scan={version.mergedScanDataUrl ?? url}
            label={label}
          />
          <MarkList markers={version.markers} />
          {version.reviewNotes && <p>{version.reviewNotes}</p>}
        </>
      ) : (
        <p className="missing secondary">{t('scratchSheet.noVersion', 'No version available')}</p>
      )}
    </section>
  )
}
