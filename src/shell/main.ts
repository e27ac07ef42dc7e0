import '@/core/style/app.css'
import { run } from './run'

// The script in index.html calls `load` when the app may start. If that moment has passed, the app starts now.
window.load = run
if (window.startIsDue) window.load()
