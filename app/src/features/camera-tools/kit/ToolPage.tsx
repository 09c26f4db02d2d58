import { EllipsisVertical, Link as LinkIcon } from 'lucide-react'
import { memo, type ReactNode, useMemo } from 'react'
import type { LengthUnits } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { Button, IconButton, Menu, Segmented, SeoHead } from '@/shared/components'
import { BackHeader } from '@/shared/components/BackHeader'
import type { MenuEntry } from '@/shared/components/Menu'
import { TopLineActions } from '@/shared/contexts/topLine'
import { calculatorHead } from '@/shared/utils/calculatorHead'
import { classNames } from '@/shared/utils/classNames'
import { copyToolLink } from './copyToolLink'
import { setUnits, useUnits } from './useUnits'
import './ToolPage.css'

export const hubPath = '/tools/camera-simulators'

export function UnitsSwitch() {
  const { t } = useTranslation()
  return (
    <Segmented<LengthUnits>
      label={t('cameraTools.units', 'Units')}
      value={useUnits()}
      onChange={setUnits}
      segments={[
        { value: 'metric', label: 'm' },
        { value: 'imperial', label: 'ft' },
      ]}
    />
  )
}

interface ToolHeadProps {
  /** The title over the page. */
  title: string
  /** A line below the title, with what holds for the whole page. */
  subtitle?: string
  /** The title of the browser's tab, where it is longer than that of the page. */
  documentTitle?: string
  /** What search engines read, in English. */
  head: Parameters<typeof calculatorHead>[0]
  /** Hides the choice of units, for tools that show no lengths in metres. */
  withoutUnits?: boolean
  /** The link to the present setup; null where it is too long for one. */
  makeLink: () => string | null
  linkLabel?: string
  /** Further buttons, before the link; phones have a menu for them. */
  menu?: readonly MenuEntry[]
  /** The tour that shows somebody around the tool. */
  tour?: string
}

const none: readonly MenuEntry[] = []

/** Drawn anew only when it says something else: the page around it follows every move of a slider. */
const ToolHead = memo(function ToolHead({
  title,
  subtitle,
  documentTitle = title,
  head,
  withoutUnits = false,
  makeLink,
  linkLabel,
  menu = none,
  tour,
}: ToolHeadProps) {
  const { t } = useTranslation()
  const headOfPage = useMemo(() => calculatorHead(head), [head])
  const label = linkLabel ?? t('cameraTools.copyLink', 'Copy link')
  const copy = () => copyToolLink(makeLink())
  return (
    <>
      <SeoHead title={documentTitle} {...headOfPage} />
      <BackHeader
        parent={hubPath}
        tour={tour}
        title={title}
        subtitle={subtitle}
        actions={
          <>
            {!withoutUnits && <UnitsSwitch />}
            {menu.map(({ label, icon, onSelect, checked }) => (
              <Button key={label} icon={icon} aria-pressed={checked} onClick={onSelect}>
                {label}
              </Button>
            ))}
            <Button icon={LinkIcon} onClick={copy}>
              {label}
            </Button>
          </>
        }
      />
      <TopLineActions>
        {!withoutUnits && <UnitsSwitch />}
        {menu.length ? (
          <Menu
            trigger={<IconButton icon={EllipsisVertical} label={t('ui.list.more', 'More actions')} />}
            items={[...menu, { label, icon: LinkIcon, onSelect: copy }]}
          />
        ) : (
          <IconButton icon={LinkIcon} label={label} onClick={copy} />
        )}
      </TopLineActions>
    </>
  )
})

interface ToolPageProps extends ToolHeadProps {
  className?: string
  children: ReactNode
}

/** The frame of every camera tool: the way back, units, link, and what search engines read. */
export function ToolPage({ className, children, ...head }: ToolPageProps) {
  return (
    <div className={classNames('tool-page', className)}>
      <ToolHead {...head} />
      {children}
    </div>
  )
}

interface ToolColumnsProps {
  /** The answer: left, on phones on top. */
  result: ReactNode
  /** What may be long: it stands below the answer, on phones at the very end. */
  more?: ReactNode
  /** The fields that lead to the answer: right, on phones below, at the thumb. */
  children: ReactNode
}

export function ToolColumns({ result, more, children }: ToolColumnsProps) {
  const { t } = useTranslation()
  return (
    <div className="tool-columns">
      <section className="ui-card result" aria-label={t('cameraTools.result', 'Result')}>
        {result}
      </section>
      <section
        className="ui-card controls"
        data-tour="tool-setup"
        aria-label={t('cameraTools.setup', 'Setup')}
      >
        {children}
      </section>
      {more && <div className="ui-card more">{more}</div>}
    </div>
  )
}
