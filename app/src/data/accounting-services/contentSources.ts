/** The browser hands drafts to these itself; the same addresses stand in `config`. */
export const contentSources = ({ VITE_LEXWARE_URL, VITE_SEVDESK_URL }: Record<string, string>) => ({
  'connect-src': [VITE_LEXWARE_URL || 'https://api.lexware.io', VITE_SEVDESK_URL || 'https://my.sevdesk.de']
    .filter((address) => URL.canParse(address))
    .map((address) => new URL(address).origin),
})
