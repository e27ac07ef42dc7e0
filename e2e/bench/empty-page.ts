import { createApp, h } from 'vue'
import { NavBar } from 'vant'
import 'vant/es/nav-bar/index.css'
import '@/ORU_Mobile/style/app.css'

/** The yardstick of the app's start: a page of the same framework and kit with nothing on it but a header. */
createApp({ render: () => h(NavBar, { title: 'Empty' }) }).mount('#app')
