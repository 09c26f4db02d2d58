import type { Plugin } from 'vite'

/** The captcha's page for phones is no part of the application: it reads there what the build was told. */
export function captchaSettings(): Plugin {
  let captchaSiteKey: string | null = null
  return {
    name: 'captcha-settings',
    apply: 'build',
    configResolved({ env }) {
      captchaSiteKey = env.VITE_CAPTCHA_SITE_KEY || null
    },
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: 'turnstile.json', source: JSON.stringify({ captchaSiteKey }) })
    },
  }
}
