import type { CSSProperties } from 'react'
import type { QuoteSupplier } from '@/data/gear-requests/services/createGearRequestService'
import { useTranslation } from '@/i18n'

interface GearQuoteHeaderProps {
  branding: Pick<QuoteSupplier, 'logo' | 'accentColor'>
  company: Pick<QuoteSupplier, 'contactPerson' | 'name'>
  ownerName: string | null
  projectTitle: string | null
}

/** Black or white, whichever reads better on a colour such as "#336699". */
function inkOn(color: string): string {
  const [red = 0, green = 0, blue = 0] = (color.match(/[\da-f]{2}/gi) ?? []).map((part) => parseInt(part, 16))
  return red * 0.299 + green * 0.587 + blue * 0.114 > 150 ? '#000' : '#fff'
}

/** Who sends the quote, in their colours. */
export function GearQuoteHeader({ branding, company, ownerName, projectTitle }: GearQuoteHeaderProps) {
  const { t } = useTranslation()
  const { logo, accentColor } = branding
  const isColor = /^#[\da-f]{6}$/i.test(accentColor ?? '')
  const colors = isColor && accentColor ? { background: accentColor, color: inkOn(accentColor) } : undefined
  return (
    <header style={colors as CSSProperties | undefined}>
      {logo && /^data:image\/(png|jpeg|webp);base64,/.test(logo) && <img src={logo} alt="" />}
      <p>{company.contactPerson || ownerName || t('gearRequest.page.supplier', 'The supplier')}</p>
      <h1>{t('gearRequest.page.title', 'Gear rental quote')}</h1>
      {projectTitle && (
        <p className="wrap-anywhere">
          {t('gearRequest.page.project', 'Project: {project}', { project: projectTitle })}
        </p>
      )}
    </header>
  )
}
