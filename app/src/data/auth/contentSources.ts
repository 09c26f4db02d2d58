const captcha = ['https://challenges.cloudflare.com']

/** Our own server allows the captcha by itself where it asks for one. */
export const contentSources = ({ VITE_CAPTCHA_SITE_KEY }: Record<string, string>) =>
  VITE_CAPTCHA_SITE_KEY ? { 'script-src': captcha, 'frame-src': captcha, 'connect-src': captcha } : {}
