/**
 * Every icon of the app, by name. One import per icon: the package's front door would load all of its drawings.
 */
import type { ComponentType } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

type IconProps = {
  size?: number;
  color?: string;
  strokeWidth?: number;
  fill?: string;
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
};

/** What a component takes that draws an icon chosen by its caller. */
export type IconComponent = ComponentType<IconProps>;

export {
  AirconWindowIcon,
  BroomIcon,
  MotorcycleIcon,
  PipesIcon,
  PressureWasherIcon,
  TyreIcon,
} from './service-icons';

export { default as AlarmClock } from 'lucide-react-native/icons/alarm-clock';
export { default as AlertCircle } from 'lucide-react-native/icons/circle-exclamation-point';
export { default as AlertOctagon } from 'lucide-react-native/icons/octagon-exclamation-point';
export { default as AlertTriangle } from 'lucide-react-native/icons/triangle-exclamation-point';
export { default as Armchair } from 'lucide-react-native/icons/armchair';
export { default as ArrowRight } from 'lucide-react-native/icons/arrow-right';
export { default as ArrowUpRight } from 'lucide-react-native/icons/arrow-up-right';
export { default as Award } from 'lucide-react-native/icons/award';
export { default as Ban } from 'lucide-react-native/icons/ban';
export { default as Banknote } from 'lucide-react-native/icons/banknote';
export { default as BarChart3 } from 'lucide-react-native/icons/chart-column';
export { default as Bell } from 'lucide-react-native/icons/bell';
export { default as BellOff } from 'lucide-react-native/icons/bell-off';
export { default as Bike } from 'lucide-react-native/icons/person-cycling';
export { default as BrickWall } from 'lucide-react-native/icons/brick-wall';
export { default as Briefcase } from 'lucide-react-native/icons/briefcase';
export { default as Bug } from 'lucide-react-native/icons/bug';
export { default as Building2 } from 'lucide-react-native/icons/building-complex';
export { default as Calendar } from 'lucide-react-native/icons/calendar';
export { default as CalendarCheck } from 'lucide-react-native/icons/calendar-check';
export { default as CalendarX } from 'lucide-react-native/icons/calendar-x';
export { default as Camera } from 'lucide-react-native/icons/camera';
export { default as Car } from 'lucide-react-native/icons/car';
export { default as CarFront } from 'lucide-react-native/icons/car-front';
export { default as Cat } from 'lucide-react-native/icons/cat';
export { default as Cctv } from 'lucide-react-native/icons/cctv';
export { default as Check } from 'lucide-react-native/icons/check';
export { default as CheckCheck } from 'lucide-react-native/icons/check-check';
export { default as CheckCircle2 } from 'lucide-react-native/icons/circle-check';
export { default as ChefHat } from 'lucide-react-native/icons/chef-hat';
export { default as ChevronDown } from 'lucide-react-native/icons/chevron-down';
export { default as ChevronLeft } from 'lucide-react-native/icons/chevron-left';
export { default as ChevronRight } from 'lucide-react-native/icons/chevron-right';
export { default as ChevronUp } from 'lucide-react-native/icons/chevron-up';
export { default as CircleCheck } from 'lucide-react-native/icons/circle-check';
export { default as CircleHelp } from 'lucide-react-native/icons/circle-question-mark';
export { default as CircleX } from 'lucide-react-native/icons/circle-x';
export { default as Clipboard } from 'lucide-react-native/icons/clipboard';
export { default as ClipboardList } from 'lucide-react-native/icons/clipboard-list';
export { default as Clock } from 'lucide-react-native/icons/clock';
export { default as Coins } from 'lucide-react-native/icons/coins';
export { default as Compass } from 'lucide-react-native/icons/compass';
export { default as CreditCard } from 'lucide-react-native/icons/credit-card';
export { default as Crown } from 'lucide-react-native/icons/crown';
export { default as Dog } from 'lucide-react-native/icons/dog';
export { default as Download } from 'lucide-react-native/icons/download';
export { default as Drill } from 'lucide-react-native/icons/drill';
export { default as Ellipsis } from 'lucide-react-native/icons/ellipsis';
export { default as Fence } from 'lucide-react-native/icons/fence';
export { default as FileText } from 'lucide-react-native/icons/file-text';
export { default as Flag } from 'lucide-react-native/icons/flag';
export { default as Flame } from 'lucide-react-native/icons/flame';
export { default as Fuel } from 'lucide-react-native/icons/fuel';
export { default as Gift } from 'lucide-react-native/icons/gift';
export { default as GraduationCap } from 'lucide-react-native/icons/graduation-cap';
export { default as Hammer } from 'lucide-react-native/icons/hammer';
export { default as HandCoins } from 'lucide-react-native/icons/hand-coins';
export { default as Headphones } from 'lucide-react-native/icons/headphones';
export { default as Heart } from 'lucide-react-native/icons/heart';
export { default as HelpCircle } from 'lucide-react-native/icons/circle-question-mark';
export { default as History } from 'lucide-react-native/icons/rotate-ccw-clock';
export { default as Home } from 'lucide-react-native/icons/house';
export { default as Hourglass } from 'lucide-react-native/icons/hourglass';
export { default as House } from 'lucide-react-native/icons/house';
export { default as IdCard } from 'lucide-react-native/icons/id-card';
export { default as ImageIcon } from 'lucide-react-native/icons/image';
export { default as ImagePlus } from 'lucide-react-native/icons/image-plus';
export { default as Inbox } from 'lucide-react-native/icons/inbox';
export { default as Info } from 'lucide-react-native/icons/info';
export { default as KeyRound } from 'lucide-react-native/icons/key-round';
export { default as Laptop } from 'lucide-react-native/icons/laptop';
export { default as Layers } from 'lucide-react-native/icons/layers';
export { default as ListChecks } from 'lucide-react-native/icons/list-checks';
export { default as ListFilter } from 'lucide-react-native/icons/list-filter';
export { default as Lock } from 'lucide-react-native/icons/lock';
export { default as LogOut } from 'lucide-react-native/icons/log-out';
export { default as Mail } from 'lucide-react-native/icons/mail';
export { default as MapPin } from 'lucide-react-native/icons/map-pin';
export { default as MapPinned } from 'lucide-react-native/icons/map-pinned';
export { default as MessageSquare } from 'lucide-react-native/icons/message-square';
export { default as Mic } from 'lucide-react-native/icons/mic';
export { default as Microwave } from 'lucide-react-native/icons/microwave';
export { default as Minus } from 'lucide-react-native/icons/minus';
export { default as MonitorUp } from 'lucide-react-native/icons/monitor-up';
export { default as Music } from 'lucide-react-native/icons/eighth-notes';
export { default as Navigation } from 'lucide-react-native/icons/navigation';
export { default as Package } from 'lucide-react-native/icons/package';
export { default as PaintRoller } from 'lucide-react-native/icons/paint-roller';
export { default as PartyPopper } from 'lucide-react-native/icons/party-popper';
export { default as PauseCircle } from 'lucide-react-native/icons/circle-pause';
export { default as PawPrint } from 'lucide-react-native/icons/paw-print';
export { default as Pencil } from 'lucide-react-native/icons/pencil';
export { default as PencilLine } from 'lucide-react-native/icons/pencil-line';
export { default as PhilippinePeso } from 'lucide-react-native/icons/philippine-peso';
export { default as Phone } from 'lucide-react-native/icons/phone';
export { default as PhoneCall } from 'lucide-react-native/icons/phone-call';
export { default as PhoneIncoming } from 'lucide-react-native/icons/phone-incoming';
export { default as PhoneOff } from 'lucide-react-native/icons/phone-off';
export { default as PieChart } from 'lucide-react-native/icons/chart-pie';
export { default as PlayCircle } from 'lucide-react-native/icons/circle-play';
export { default as PlugZap } from 'lucide-react-native/icons/plug-zap';
export { default as Plus } from 'lucide-react-native/icons/plus';
export { default as Printer } from 'lucide-react-native/icons/printer';
export { default as Receipt } from 'lucide-react-native/icons/receipt';
export { default as RefreshCw } from 'lucide-react-native/icons/refresh-cw';
export { default as Refrigerator } from 'lucide-react-native/icons/refrigerator';
export { default as Repeat } from 'lucide-react-native/icons/repeat';
export { default as Save } from 'lucide-react-native/icons/save';
export { default as Scale } from 'lucide-react-native/icons/scale';
export { default as ScanFace } from 'lucide-react-native/icons/scan-face';
export { default as ScrollText } from 'lucide-react-native/icons/scroll-text';
export { default as Search } from 'lucide-react-native/icons/search';
export { default as Send } from 'lucide-react-native/icons/send';
export { default as Settings } from 'lucide-react-native/icons/settings';
export { default as Shield } from 'lucide-react-native/icons/shield';
export { default as ShieldCheck } from 'lucide-react-native/icons/shield-check';
export { default as Shirt } from 'lucide-react-native/icons/shirt';
export { default as Smartphone } from 'lucide-react-native/icons/smartphone';
export { default as Sofa } from 'lucide-react-native/icons/sofa';
export { default as Sparkle } from 'lucide-react-native/icons/sparkle';
export { default as Square } from 'lucide-react-native/icons/square';
export { default as Star } from 'lucide-react-native/icons/star';
export { default as Tag } from 'lucide-react-native/icons/tag';
export { default as Tent } from 'lucide-react-native/icons/tent';
export { default as ThumbsDown } from 'lucide-react-native/icons/thumbs-down';
export { default as Trash2 } from 'lucide-react-native/icons/trash';
export { default as Trees } from 'lucide-react-native/icons/trees';
export { default as Truck } from 'lucide-react-native/icons/truck';
export { default as Tv } from 'lucide-react-native/icons/tv';
export { default as Undo2 } from 'lucide-react-native/icons/undo-2';
export { default as User } from 'lucide-react-native/icons/user';
export { default as UserCheck } from 'lucide-react-native/icons/user-check';
export { default as Users } from 'lucide-react-native/icons/users';
export { default as Video } from 'lucide-react-native/icons/video';
export { default as Wallet } from 'lucide-react-native/icons/wallet';
export { default as WashingMachine } from 'lucide-react-native/icons/washing-machine';
export { default as Waves } from 'lucide-react-native/icons/waves-horizontal';
export { default as WifiOff } from 'lucide-react-native/icons/wifi-off';
export { default as Wrench } from 'lucide-react-native/icons/wrench';
export { default as X } from 'lucide-react-native/icons/x';
export { default as XCircle } from 'lucide-react-native/icons/circle-x';
