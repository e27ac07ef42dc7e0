import { createApp, h } from 'vue'
import { Swipe, SwipeCell, SwipeItem } from 'vant'
import 'vant/es/swipe/index.css'
import 'vant/es/swipe-cell/index.css'
import 'vant/es/swipe-item/index.css'

/** The yardstick of the app's start: a page with a heading, and with what the app takes of its framework and kit. */
createApp({ render: () => h('h1', 'Empty') })
  .use(Swipe)
  .use(SwipeItem)
  .use(SwipeCell)
  .mount('#app')
