import { ArrowRight } from 'lucide-react'
import { Link } from 'react-router'
import type { Translate } from '@/i18n'
import { LandingSectionHeading } from './LandingSectionHeading'

export function LandingCallToAction({ t }: { t: Translate }) {
  return (
    <section className="landing-band landing-cta" aria-labelledby="cta-title">
      <LandingSectionHeading
        id="cta-title"
        title={t('landing.cta.title', 'Begin with a name')}
        subtitle={t('landing.cta.subtitle', 'Cameras, days and people can follow.')}
      />
      <Link to="/" className="ui-button primary landing-go">
        {t('landing.cta.button', 'Plan a shoot')}
        <ArrowRight />
      </Link>
    </section>
  )
}
