declare module 'virtual:help-index/*' {
  const topics: readonly import('./helpTopic').TopicSummary[]
  export default topics
}
