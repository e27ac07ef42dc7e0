import { createApp, h } from 'vue'
import { Swipe, SwipeCell, SwipeItem } from 'vant'
import 'vant/es/swipe/index.css'
import 'vant/es/swipe-cell/index.css'
import 'vant/es/swipe-item/index.css'

/**
 * The app's start is compared with this page. It shows only a heading, but loads the same parts of the framework and
 * the controls library as the app.
 */
createApp({ render: () => h('h1', 'Empty') })
  .use(Swipe)
  .use(SwipeItem)
  .use(SwipeCell)
  .mount('#app')
