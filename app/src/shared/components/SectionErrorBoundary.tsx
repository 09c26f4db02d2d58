import { Info } from 'lucide-react'
import { Component, type ErrorInfo, type ReactNode } from 'react'
import type { Translate } from '@/i18n'
import { reportError } from '@/shared/services/logger'

interface SectionErrorBoundaryProps {
  /** What the section is called on screen. */
  label?: string
  t?: Translate
  children: ReactNode
}

const inEnglish: Translate = (_key, text = '', variables) =>
  text.replace('{section}', String(variables?.section ?? ''))

/** Keeps one broken section from taking the page down with it. */
export class SectionErrorBoundary extends Component<SectionErrorBoundaryProps, { hasFailed: boolean }> {
  state = { hasFailed: false }

  static getDerivedStateFromError() {
    return { hasFailed: true }
  }

  componentDidCatch(error: Error, { componentStack }: ErrorInfo) {
    reportError({
      message: `SectionErrorBoundary: ${this.props.label || 'unlabelled'}`,
      error,
      context: componentStack ?? null,
      source: 'SectionErrorBoundary',
    })
  }

  render() {
    if (!this.state.hasFailed) return this.props.children
    const t = this.props.t ?? inEnglish
    const section = this.props.label || t('subrental.section.fallbackLabel', 'this section')
    return (
      <div role="status" className="ui-card line p-4 text-quiet">
        <Info aria-hidden="true" />
        <span>
          {t(
            'subrental.section.couldNotLoad',
            "{section} couldn't be displayed. The rest of the page is still working.",
            { section },
          )}
        </span>
      </div>
    )
  }
}
