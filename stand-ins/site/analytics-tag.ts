import '../analytics/tag'
