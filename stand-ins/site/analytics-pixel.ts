import '../analytics/pixel'
