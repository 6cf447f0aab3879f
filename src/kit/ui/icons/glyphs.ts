import type { Component } from 'vue'
import Baby from '~icons/lucide/baby'
import Beer from '~icons/lucide/beer'
import Bike from '~icons/lucide/bike'
import CakeSlice from '~icons/lucide/cake-slice'
import Coffee from '~icons/lucide/coffee'
import ConciergeBell from '~icons/lucide/concierge-bell'
import Eye from '~icons/lucide/eye'
import Landmark from '~icons/lucide/landmark'
import Mountain from '~icons/lucide/mountain'
import Plane from '~icons/lucide/plane'
import Ship from '~icons/lucide/ship'
import Shirt from '~icons/lucide/shirt'
import TentTree from '~icons/lucide/tent-tree'
import TrainFront from '~icons/lucide/train-front'
import TramFront from '~icons/lucide/tram-front'
import TreePalm from '~icons/lucide/tree-palm'
import Trees from '~icons/lucide/trees'
import Utensils from '~icons/lucide/utensils'
import Bag4 from '~icons/solar/bag-4-linear'
import Bag5 from '~icons/solar/bag-5-linear'
import Banknote2 from '~icons/solar/banknote-2-linear'
import Bath from '~icons/solar/bath-linear'
import Bed from '~icons/solar/bed-linear'
import BillList from '~icons/solar/bill-list-linear'
import Bolt from '~icons/solar/bolt-linear'
import Book from '~icons/solar/book-linear'
import Buildings2 from '~icons/solar/buildings-2-linear'
import Bus from '~icons/solar/bus-linear'
import Calculator from '~icons/solar/calculator-linear'
import Calendar from '~icons/solar/calendar-linear'
import Camera from '~icons/solar/camera-linear'
import Car from '~icons/solar/car-linear'
import Card from '~icons/solar/card-linear'
import CartLarge2 from '~icons/solar/cart-large-2-linear'
import ClockCircle from '~icons/solar/clock-circle-linear'
import CupHot from '~icons/solar/cup-hot-linear'
import CupStar from '~icons/solar/cup-star-linear'
import Gallery from '~icons/solar/gallery-linear'
import Gamepad from '~icons/solar/gamepad-linear'
import GasStation from '~icons/solar/gas-station-linear'
import Gift from '~icons/solar/gift-linear'
import Health from '~icons/solar/health-linear'
import Heart from '~icons/solar/heart-linear'
import Home2 from '~icons/solar/home-2-linear'
import Key from '~icons/solar/key-linear'
import MapSheet from '~icons/solar/map-linear'
import MapPoint from '~icons/solar/map-point-linear'
import MedalStar from '~icons/solar/medal-star-linear'
import MedicalKit from '~icons/solar/medical-kit-linear'
import MusicNote2 from '~icons/solar/music-note-2-linear'
import Paw from '~icons/solar/paw-linear'
import Pen2 from '~icons/solar/pen-2-linear'
import Phone from '~icons/solar/phone-linear'
import Routing2 from '~icons/solar/routing-2-linear'
import Shop2 from '~icons/solar/shop-2-linear'
import Smartphone from '~icons/solar/smartphone-linear'
import SmileCircle from '~icons/solar/smile-circle-linear'
import Star from '~icons/solar/star-linear'
import Suitcase from '~icons/solar/suitcase-linear'
import Sun from '~icons/solar/sun-linear'
import Swimming from '~icons/solar/swimming-linear'
import TagPrice from '~icons/solar/tag-price-linear'
import Ticket from '~icons/solar/ticket-linear'
import TrashBinMinimalistic from '~icons/solar/trash-bin-minimalistic-linear'
import Umbrella from '~icons/solar/umbrella-linear'
import User from '~icons/solar/user-linear'
import UsersGroupRounded from '~icons/solar/users-group-rounded-linear'
import Videocamera from '~icons/solar/videocamera-linear'
import Wallet2 from '~icons/solar/wallet-2-linear'
import WiFi from '~icons/solar/wi-fi-linear'
import Widget from '~icons/solar/widget-linear'

/** One glyph for each icon name; a stored code is a name behind the prefix of its drawing style. */
export const glyphs: Record<string, Component> = {
  'emoji-happy': SmileCircle,
  'location': MapPoint,
  'map': MapSheet,
  'routing': Routing2,
  'airplane': Plane,
  'train': TrainFront,
  'subway': TramFront,
  'bus': Bus,
  'car': Car,
  'ship': Ship,
  'bicycle': Bike,
  'gas-station': GasStation,
  'briefcase': Suitcase,
  'reserve': ConciergeBell,
  'restaurant': Utensils,
  'coffee': Coffee,
  'cake': CakeSlice,
  'cup-hot': CupHot,
  'beer': Beer,
  'house': Home2,
  'building': Buildings2,
  'bank': Landmark,
  'eye': Eye,
  'bed': Bed,
  'tent': TentTree,
  'tree': Trees,
  'palm': TreePalm,
  'mountain': Mountain,
  'shop': Shop2,
  'shopping-cart': CartLarge2,
  'shopping-bag': Bag4,
  'bag-2': Bag5,
  'gift': Gift,
  'shirt': Shirt,
  'tag': TagPrice,
  'ticket': Ticket,
  'camera': Camera,
  'gallery': Gallery,
  'video': Videocamera,
  'music': MusicNote2,
  'game': Gamepad,
  'book': Book,
  'cup': CupStar,
  'medal-star': MedalStar,
  'star': Star,
  'heart': Heart,
  'health': Health,
  'hospital': MedicalKit,
  'swimming': Swimming,
  'bath': Bath,
  'baby': Baby,
  'pet': Paw,
  'people': UsersGroupRounded,
  'user': User,
  'wallet': Wallet2,
  'card': Card,
  'money': Banknote2,
  'receipt': BillList,
  'calculator': Calculator,
  'mobile': Smartphone,
  'wifi': WiFi,
  'call': Phone,
  'calendar': Calendar,
  'clock': ClockCircle,
  'sun': Sun,
  'umbrella': Umbrella,
  'flash': Bolt,
  'key': Key,
  'edit-2': Pen2,
  'trash': TrashBinMinimalistic,
  'unknown': Widget,
}
