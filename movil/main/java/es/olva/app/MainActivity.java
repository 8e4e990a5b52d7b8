package es.olva.app;

import android.content.Intent;
import android.os.Bundle;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    /** Android brings the app back with whatever once started it: the button of an old notice would be pressed again. */
    @Override
    protected void onCreate(Bundle guardado) {
        boolean vuelve = guardado != null || (getIntent().getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0;
        if (vuelve) setIntent(new Intent(Intent.ACTION_MAIN));
        super.onCreate(guardado);
    }
}
