import '@/core/style/app.css'
import { run } from './run'

// The page's first script calls it at the sign to start, which may have come already.
window.load = run
if (window.startIsDue) window.load()
