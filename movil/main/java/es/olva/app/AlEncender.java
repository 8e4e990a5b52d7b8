package es.olva.app;

import android.content.Context;
import android.content.Intent;
import com.capacitorjs.plugins.localnotifications.LocalNotification;
import com.capacitorjs.plugins.localnotifications.LocalNotificationRestoreReceiver;
import com.capacitorjs.plugins.localnotifications.LocalNotificationSchedule;
import com.capacitorjs.plugins.localnotifications.NotificationStorage;
import java.util.Date;
import java.util.List;

public class AlEncender extends LocalNotificationRestoreReceiver {

    /** What the phone slept through would ring all at once: last night's pills together with those of breakfast. */
    @Override
    public void onReceive(Context context, Intent intent) {
        NotificationStorage guardados = new NotificationStorage(context);
        List<LocalNotification> tarde = guardados.getSavedNotifications();
        tarde.removeIf(aviso -> !llegaTarde(aviso));
        for (LocalNotification aviso : tarde) guardados.deleteNotification(aviso.getId().toString());
        super.onReceive(context, intent);
        // Listed as pending, they tell the app that they have not rung.
        guardados.appendNotifications(tarde);
    }

    private static boolean llegaTarde(LocalNotification aviso) {
        LocalNotificationSchedule cuando = aviso.getSchedule();
        if (cuando == null || cuando.getAt() == null || aviso.getExtra() == null) return false;
        Date ahora = new Date();
        return cuando.getAt().before(ahora) && aviso.getExtra().optLong("hasta", Long.MAX_VALUE) < ahora.getTime();
    }
}
