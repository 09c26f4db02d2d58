/** The browser asks these itself, with the person's own key. The third provider is asked by way of our own server. */
export const contentSources = () => ({
  'connect-src': ['https://api.anthropic.com', 'https://generativelanguage.googleapis.com'],
})
