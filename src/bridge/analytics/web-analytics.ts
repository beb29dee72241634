/* How events are reported by a web page. Both classes load in one late script. */

export { FacebookAnalytics } from './analytics-facebook'
export { GoogleAnalytics } from './analytics-google'
